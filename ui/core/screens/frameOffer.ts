import type { Id } from '../../../contract/api/common.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import type { Team, Usage, WorkspaceSettings } from './administration.ts'
import type { EndpointTestSeed } from './endpointTestSeed.ts'
import type {
  DocsSidebarMode,
  RecentWorkInputs,
  RecentWorkReport,
  RecentWorkRestore,
} from './recentWork.ts'

/** All that the frame has for screens. Each takes its inputs from here in its announcement. */
export interface FrameOffer {
  readonly workspace: Workspace | null
  readonly docs: DocsPagesOffer
  readonly recentWorkOf: (menu: AppMenuId) => RecentWorkInputs
  readonly openPublishedDocument: (publishedDocumentId: Id, title: string) => void
  readonly openEndpointTest: (seed: EndpointTestSeed) => void
  readonly endpointTest: EndpointTestHandoff
  readonly receivedFocus: ReceivedSharedNotificationFocus
  readonly badges: Badges
  readonly team: Team
  readonly settings: WorkspaceSettings
  readonly usage: Usage
}

/** The frame decides which documents pages exist; the documents screen draws them. */
export interface DocsPagesOffer {
  readonly pages: readonly DocsPage[]
  /** The page that was shown last. */
  readonly activePageId: string | null
  readonly onSidebarModeChange: (pageId: string, mode: DocsSidebarMode) => void
  readonly onDirtyChange: (pageId: string, isDirty: boolean) => void
  /** Counts only for the page that is on screen. */
  readonly onRecentWorkChange: (pageId: string, report: RecentWorkReport) => void
}

export interface DocsPage {
  readonly id: string
  readonly sidebarMode: DocsSidebarMode
  readonly restore: RecentWorkRestore | null
  /** The page applies `restore` when this changes. */
  readonly restoreKey: number
}

/** A request on its way from a document to the API test console of the same workspace. */
export interface EndpointTestHandoff {
  readonly seed: EndpointTestSeed | null
  readonly workspaceId: Id | null
  /** The console takes the seed when this grows. */
  readonly key: number
  readonly clear: () => void
}

/** What the received documents open when `requestKey` grows. */
export interface ReceivedSharedNotificationFocus {
  readonly publishedDocumentId: Id | null
  readonly pendingSourceDocumentId: Id | null
  readonly requestKey: number
}

/** While a screen is open, the number beside its menu is the one that it reports. */
interface Badges {
  readonly reportWaitingReviews: (count: number) => void
  readonly reportWaitingShares: (count: number) => void
  readonly markPublishedSeen: (publishedDocumentIds: readonly Id[]) => void
}
