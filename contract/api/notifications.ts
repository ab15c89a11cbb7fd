import type { Id, Time } from './common.ts'

export type NotificationType =
  'DOCUMENT_APPROVED' | 'PENDING_SHARE_REQUESTED' | 'PUBLISHED_DOCUMENT_UPDATED'

export interface Notification {
  readonly id: Id
  readonly type: NotificationType
  readonly title: string
  /** A Korean sentence, translated when shown. */
  readonly message: string
  /** Null when it was shared with the user directly. */
  readonly targetWorkspaceId: Id | null
  readonly sourceDocumentId: Id
  readonly publishedDocumentId: Id | null
  readonly versionNumber: number
  readonly publishedAt: Time
  readonly createdAt: Time
  readonly readAt: Time | null
}

export interface NotificationFeed {
  readonly unreadCount: number
  readonly notifications: readonly Notification[]
}

export interface ReadMarkBody {
  readonly notificationIds: readonly Id[]
}

export interface ReadMarkResult {
  readonly updatedCount: number
  readonly unreadCount: number
}

export interface WorkspaceEvent {
  readonly workspaceId: Id
}

export interface WorkspaceCollaborationEvent extends WorkspaceEvent {
  readonly refreshPendingInvitations: boolean
  readonly refreshWorkspaceCollaboration: boolean
  readonly refreshWorkspaces: boolean
}

/** After a deletion both lists are there, otherwise neither. */
export interface TeamWorkflowEvent extends WorkspaceEvent {
  readonly deletedCategoryIds?: readonly Id[]
  readonly deletedDocumentIds?: readonly Id[]
}

/** The named events of the notification stream with their data. */
export interface LiveStreamEvents {
  readonly notifications: NotificationFeed
  readonly 'review-updated': WorkspaceEvent
  readonly 'workspace-collaboration-updated': WorkspaceCollaborationEvent
  readonly 'team-workflow-updated': TeamWorkflowEvent
  readonly 'share-management-updated': WorkspaceEvent
  readonly 'published-documents-updated': WorkspaceEvent
  readonly heartbeat: Record<string, never>
}

export type LiveStreamEventName = keyof LiveStreamEvents

export interface NotificationCalls {
  'GET /api/notifications': {
    for: 'USER'
    answer: NotificationFeed
  }
  'POST /api/notifications/read': {
    for: 'USER'
    body: ReadMarkBody
    answer: ReadMarkResult
  }
  'POST /api/notifications/read-all': {
    for: 'USER'
    answer: ReadMarkResult
  }
  /** Stays open and brings the `LiveStreamEvents`. */
  'GET /api/notifications/stream': {
    for: 'USER'
  }
}
