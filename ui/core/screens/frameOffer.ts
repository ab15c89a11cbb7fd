import type { Id } from '../../../contract/api/common.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { Team, Usage, WorkspaceSettings } from './administration.ts'
import type { EndpointTestSeed } from './endpointTestSeed.ts'
import type { Loss, PageId, PlacesOffer } from './place.tsx'
import type { DocsSidebarMode } from './recentWork.ts'

/** All that the frame has for screens. Each takes its inputs from here in its announcement. */
export interface FrameOffer {
  readonly workspace: Workspace | null
  /** How far the list is that the workspace comes from. */
  readonly workspaceList: 'awaited' | 'failed' | 'known'
  readonly docs: DocsPagesOffer
  readonly places: PlacesOffer
  readonly openPublishedDocument: (publishedDocumentId: Id, title: string) => void
  readonly openEndpointTest: (seed: EndpointTestSeed) => void
  readonly endpointTest: EndpointTestHandoff
  readonly badges: Badges
  readonly team: Team
  readonly settings: WorkspaceSettings
  readonly usage: Usage
}

/** The frame decides which documents pages exist; the documents screen draws them. */
export interface DocsPagesOffer extends PlacesOffer {
  readonly pages: readonly DocsPage[]
  /** The page that was shown last. */
  readonly topPage: PageId | null
  readonly onSidebarModeChange: (page: PageId, mode: DocsSidebarMode) => void
  readonly onUnsavedChange: (page: PageId, isUnsaved: boolean) => void
}

export interface DocsPage {
  readonly id: PageId
  readonly sidebarMode: DocsSidebarMode
  /** It has shown what it was asked for. */
  readonly isRead: boolean
  readonly isUnsaved: boolean
  /** Why its text can't be stored any more: it stays only to be copied. */
  readonly loss: Loss | null
}

/** A request on its way from a document to the API test console of the same workspace. */
export interface EndpointTestHandoff {
  readonly seed: EndpointTestSeed | null
  readonly workspaceId: Id | null
  /** The console takes the seed when this grows. */
  readonly key: number
  readonly clear: () => void
}

/** While a screen is open, the number beside its menu is the one that it reports. */
interface Badges {
  readonly reportWaitingReviews: (count: number) => void
  readonly reportWaitingShares: (count: number) => void
  readonly markPublishedSeen: (publishedDocumentIds: readonly Id[]) => void
  /** Ends the notifications about the document. */
  readonly markReceivedRead: (publishedDocumentId: Id) => void
}
