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
import draftsByResult from './021-drafts-by-result.ts'
import firstFiles from './022-first-files.ts'
import apiIds from './023-api-ids.ts'
import { DERIVED } from './derived.ts'

/**
 * The migrations of the database. Each step is SQL and runs once in every database, in this order; where a branch was
 * tried, its own steps ran first. One that has landed never changes, nor does its name, because it has run somewhere;
 * new ones go to the end. What only code can do belongs to `derived.ts`.
 */
export const STEPS: Steps = {
  '001-people': people,
  '002-documents': documents,
  '003-sharing': sharing,
  '005-git': git,
  '006-git-order': gitOrder,
  '007-open-drafts': openDrafts,
  '008-replaced-sections': replacedSections,
  '010-document-origins': documentOrigins,
  '011-derived-number': derivedNumber,
  '012-category-fingerprints': categoryFingerprints,
  '013-outsiders': outsiders,
  '014-link-requests': linkRequests,
  '015-draft-savers': draftSavers,
  '016-import-bases': importBases,
  '017-activities-of-drafts': activitiesOfDrafts,
  '018-file-addresses': fileAddresses,
  '019-drafts-by-state': draftsByState,
  '020-codes-by-network': codesByNetwork,
  '021-drafts-by-result': draftsByResult,
  '022-first-files': firstFiles,
  '023-api-ids': apiIds,
}

type Steps = Readonly<Record<string, string>>

/** Databases only count the steps up to this one. Later ones they record by name, since two branches may each add one. */
const LAST_COUNTED = 20

/** Stands in place of the count once a later step ran, and is too high for versions that only count. */
const NAMED = 1_000_000

/** Brings a database of any earlier version up to date. After a stop in between, the next start goes on. */
export function migrate(database: Database) {
  runSteps(database, STEPS)
  makeDerived(database)
}

export function runSteps(database: Database, steps: Steps) {
  const { reader } = database
  const count = reader.count`SELECT user_version FROM pragma_user_version`
  const rows = count === NAMED ? reader.all<{ name: string }>`SELECT name FROM steps` : []
  const named = rows.map(({ name }) => name)
  requireKnown(count === NAMED ? named.every((name) => name in steps) : count <= LAST_COUNTED)
  for (const [name, step] of Object.entries(steps)) {
    const number = Number.parseInt(name, 10)
    const isCounted = number <= LAST_COUNTED
    if (isCounted ? number <= count : named.includes(name)) continue
    database.changeSchema((writer) => {
      database.execute(step)
      database.execute(`PRAGMA user_version = ${isCounted ? number : NAMED}`)
      if (isCounted) return
      database.execute('CREATE TABLE IF NOT EXISTS steps (name TEXT PRIMARY KEY) STRICT')
      writer.run`INSERT INTO steps VALUES (${name})`
    })
  }
}

function makeDerived(database: Database) {
  const { reasons, works } = DERIVED
  const done = database.reader.count`SELECT number FROM derived`
  requireKnown(done <= reasons.length)
  if (done === reasons.length) return
  // In one transaction: half of it would mix what two versions made.
  database.changeSchema((writer) => {
    for (const work of works) work(writer)
    writer.run`UPDATE derived SET number = ${reasons.length}`
  })
}

function requireKnown(isKnown: boolean) {
  if (!isKnown) throw new Error('The database was written by a newer version of Quorvane.')
}
