import type { Writer } from '../database/database.ts'
import { rebaseWaitingDrafts } from './rebaseWaitingDrafts.ts'
import { renewCategoryFingerprints } from './renewCategoryFingerprints.ts'
import { renewDerivedTexts } from './renewDerivedTexts.ts'

interface Derived {
  readonly number: number
  readonly works: readonly ((database: Writer) => void)[]
}

/**
 * What only code can make of the stored data. A database with a lower number has all of it done at its next start, in
 * this order and after every step, so that today's code meets today's tables. Raise the number when one of them makes
 * something else or another one joins: the others run again then, which must do no harm.
 */
export const DERIVED: Derived = {
  number: 2,
  works: [renewDerivedTexts, renewCategoryFingerprints, rebaseWaitingDrafts],
}
