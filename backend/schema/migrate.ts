import type { Database, Writer } from '../base/database.ts'
import people from './001-people.ts'
import documents from './002-documents.ts'
import sharing from './003-sharing.ts'
import git from './005-git.ts'
import gitOrder from './006-git-order.ts'
import openDrafts from './007-open-drafts.ts'
import replacedSections from './008-replaced-sections.ts'
import documentOrigins from './010-document-origins.ts'
import { rebaseWaitingDrafts } from './rebaseWaitingDrafts.ts'
import { renewDerivedTexts } from './renewDerivedTexts.ts'

/** SQL, or a function for what only TypeScript can work out. */
type Step = string | ((writer: Writer) => void)

/**
 * Each step runs once in every database, in this order. One that has landed never changes, because it has run
 * somewhere; new ones go to the end.
 */
export const STEPS: readonly Step[] = [
  people,
  documents,
  sharing,
  // The examples of plain lists count as content.
  renewDerivedTexts,
  git,
  gitOrder,
  openDrafts,
  replacedSections,
  rebaseWaitingDrafts,
  documentOrigins,
]

export function migrate(database: Database, steps = STEPS) {
  const done = database.reader.count`SELECT user_version FROM pragma_user_version`
  if (done > steps.length) {
    throw new Error('The database was written by a newer version of Quorvane.')
  }
  for (const [index, step] of steps.entries()) {
    if (index < done) continue
    database.changeSchema((writer) => {
      if (typeof step === 'string') database.execute(step)
      else step(writer)
      database.execute(`PRAGMA user_version = ${index + 1}`)
    })
  }
}
