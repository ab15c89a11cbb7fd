import type { Id } from '../../contract/api/common.ts'
import type { DocsSidebarMode } from '../core/screens/recentWork.ts'
import type { Page } from './page/page.ts'
import type { NavigationState, Target } from './page/pageState.ts'
import type { Rights } from './page/rights.ts'

/**
 * What the navigation pane gets. No member changes its identity while the user types in a form.
 * It reads the lists with `useLists`, and acts through `show` and the operations.
 */
export interface NavigationInputs {
  readonly page: Page
  /** `drafts` only in a team. */
  readonly mode: DocsSidebarMode
  /** What is open or on its way. */
  readonly selection: Target | null
  /** What an open draft changes. */
  readonly sourceId: Id | null
  /** Changes when the selection was restored, and is to be brought into sight. */
  readonly revealKey: number
  readonly rights: Rights
  readonly state: NavigationState
}
