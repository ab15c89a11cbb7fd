import type { Writer } from '../database/database.ts'
import { rebaseWaitingDrafts } from './rebaseWaitingDrafts.ts'
import { renewCategoryFingerprints } from './renewCategoryFingerprints.ts'
import { renewDerivedTexts } from './renewDerivedTexts.ts'

interface Derived {
  /** Why all of it had to be made, the latest last. A database stores how many it has followed. */
  readonly reasons: readonly string[]
  readonly works: readonly ((database: Writer) => void)[]
}

/**
 * What only code can make of the stored data. A database that has followed fewer reasons has all of it done at its next
 * start, in this order and after every step, so that today's code meets today's tables. Add a reason at the end when one
 * of them makes something else or another one joins: the others run again then, which must do no harm. Where two
 * branches each add one, Git reports a conflict: keep both.
 */
export const DERIVED: Derived = {
  reasons: [
    'Code makes search texts, fingerprints and the bases of waiting drafts.',
    'Categories have fingerprints.',
  ],
  works: [renewDerivedTexts, renewCategoryFingerprints, rebaseWaitingDrafts],
}
