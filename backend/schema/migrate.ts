import type { Database } from '../base/database.ts'
import people from './001-people.ts'
import documents from './002-documents.ts'
import sharing from './003-sharing.ts'

/** Each step runs once, in this order. Steps that were released never change; new ones go to the end. */
const STEPS: readonly string[] = [people, documents, sharing]

export function migrate(database: Database) {
  const done = database.reader.count`SELECT user_version FROM pragma_user_version`
  if (done > STEPS.length) {
    throw new Error('The database was written by a newer version of Quorvane.')
  }
  for (const [index, step] of STEPS.entries()) {
    if (index < done) continue
    database.execute(`BEGIN; ${step}; PRAGMA user_version = ${index + 1}; COMMIT`)
  }
}
