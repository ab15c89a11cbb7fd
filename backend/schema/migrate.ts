import type { Database } from '../database/database.ts'
import people from './001-people.ts'
import documents from './002-documents.ts'
import sharing from './003-sharing.ts'
import git from './005-git.ts'
import gitOrder from './006-git-order.ts'
import openDrafts from './007-open-drafts.ts'
import replacedSections from './008-replaced-sections.ts'
import documentOrigins from './010-document-origins.ts'
import derivedNumber from './011-derived-number.ts'
import categoryFingerprints from './012-category-fingerprints.ts'
import outsiders from './013-outsiders.ts'
import linkRequests from './014-link-requests.ts'
import draftSavers from './015-draft-savers.ts'
import importBases from './016-import-bases.ts'
import activitiesOfDrafts from './017-activities-of-drafts.ts'
import fileAddresses from './018-file-addresses.ts'
import draftsByState from './019-drafts-by-state.ts'
import codesByNetwork from './020-codes-by-network.ts'
import { DERIVED } from './derived.ts'

/** Databases count the steps, so a place stays when nothing is left to do there. */
const NOTHING = ''

/**
 * Each step is SQL and runs once in every database, in this order. One that has landed never changes, because it has
 * run somewhere; new ones go to the end. What only code can do belongs to `derived.ts`.
 */
export const STEPS: readonly string[] = [
  people,
  documents,
  sharing,
  NOTHING,
  git,
  gitOrder,
  openDrafts,
  replacedSections,
  NOTHING,
  documentOrigins,
  derivedNumber,
  categoryFingerprints,
  outsiders,
  linkRequests,
  draftSavers,
  importBases,
  activitiesOfDrafts,
  fileAddresses,
  draftsByState,
  codesByNetwork,
]

/** Brings a database of any earlier version up to date. After a stop in between, the next start goes on. */
export function migrate(database: Database) {
  runSteps(database, STEPS)
  makeDerived(database)
}

export function runSteps(database: Database, steps: readonly string[]) {
  const done = database.reader.count`SELECT user_version FROM pragma_user_version`
  requireKnown(done, steps.length)
  for (const [index, step] of steps.entries()) {
    if (index < done) continue
    database.changeSchema(() => {
      database.execute(step)
      database.execute(`PRAGMA user_version = ${index + 1}`)
    })
  }
}

function makeDerived(database: Database) {
  const { number, works } = DERIVED
  const done = database.reader.count`SELECT number FROM derived`
  requireKnown(done, number)
  if (done === number) return
  // In one transaction: half of it would mix what two versions made.
  database.changeSchema((writer) => {
    for (const work of works) work(writer)
    writer.run`UPDATE derived SET number = ${number}`
  })
}

function requireKnown(done: number, known: number) {
  if (done > known) throw new Error('The database was written by a newer version of Quorvane.')
}
