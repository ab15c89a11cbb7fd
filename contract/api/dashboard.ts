import type { AppMenuId } from '../menus.ts'
import type { Id, Time } from './common.ts'
import type { HttpMethod } from './rows.ts'
import type { WorkspaceMember, WorkspaceRole } from './workspaces.ts'

export interface DashboardSummary {
  readonly categoryCount: number
  readonly documentCount: number
  readonly firstSaveNeededDocumentCount: number
  readonly publishReadyDocumentCount: number
  readonly uncategorizedDocumentCount: number
  /** The whole team's, like `pendingReviewCount`. */
  readonly activeDraftCount: number
  readonly pendingReviewCount: number
  /** What the asking member finds to finish in the list of drafts. */
  readonly ownDraftCount: number
  /** Requests that the asking member may decide on. */
  readonly reviewableDraftCount: number
  readonly receivedDocumentCount: number
  readonly receivedUpdateCount: number
  readonly activePublicLinkCount: number
  readonly pendingReceivedShareRequestCount: number
  readonly publishedDocumentCount: number
  readonly memberCount: number
  readonly pendingInvitationCount: number
  readonly members: readonly WorkspaceMember[]
  readonly recentActivities: readonly DashboardActivity[]
}

export type DashboardActivityType =
  'git' | 'review' | 'draft' | 'document' | 'shared' | 'received' | 'request'

export interface DashboardActivity {
  readonly id: string
  readonly type: DashboardActivityType
  readonly tone: 'success' | 'alert' | 'default'
  readonly label: string
  readonly title: string
  readonly note: string
  readonly timestamp: Time
  /** The menu that a click opens. */
  readonly destination: AppMenuId
  readonly method: HttpMethod | null
  readonly endpoint: string | null
}

export type WorkspaceActivityType =
  | 'VERSION_CREATED'
  | 'DRAFT_CREATED'
  | 'DRAFT_SAVED'
  | 'REVIEW_REQUESTED'
  | 'REVIEW_CANCELED'
  | 'REVIEW_REJECTED'
  | 'REVIEW_MERGED'
  | 'VERSION_PUBLISHED'

export interface WorkspaceActivity {
  readonly id: Id
  readonly documentId: Id | null
  readonly versionId: Id | null
  readonly draftId: Id | null
  readonly eventType: WorkspaceActivityType
  readonly actorRole: WorkspaceRole | null
  readonly actorName: string
  readonly actorUsername: string | null
  readonly draftAuthorName: string | null
  readonly message: string
  readonly createdAt: Time
}

export interface DashboardCalls {
  'GET /api/workspaces/:workspaceId/dashboard-summary': {
    for: 'VIEWER'
    answer: DashboardSummary
  }
}

export interface ActivityCalls {
  'GET /api/workspaces/:workspaceId/activities': {
    for: 'VIEWER'
    answer: readonly WorkspaceActivity[]
  }
}
