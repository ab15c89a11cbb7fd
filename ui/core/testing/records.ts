import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Notification } from '../../../contract/api/notifications.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'

export function aUser(id = 1, username = 'seoyun@example.com'): CurrentUser {
  return { id, username, displayName: 'Seoyun Han', demoMode: false }
}

/** A team's workspace, seen by its administrator. */
export function aWorkspace(id: number, changes: Partial<Workspace> = {}): Workspace {
  return {
    id,
    name: `Workspace ${id}`,
    scope: 'TEAM',
    currentUserRole: 'ADMIN',
    ownerUserId: 1,
    sampleWorkspace: false,
    xmlEnabled: false,
    canAccessDrafts: true,
    canAccessReviewCenter: true,
    canPublishDocuments: true,
    brandingName: null,
    brandingLogoDataUrl: null,
    hideQuorvaneBranding: false,
    publicShareDomain: null,
    publicShareDomainActive: false,
    publicShareDomainRequestedAt: null,
    publicShareDomainActivatedAt: null,
    ...changes,
  }
}

export function aNotification(id: number, changes: Partial<Notification> = {}): Notification {
  return {
    id,
    type: 'PUBLISHED_DOCUMENT_UPDATED',
    title: `Orders ${id}`,
    message: '',
    targetWorkspaceId: 1,
    sourceDocumentId: 3,
    publishedDocumentId: 4,
    versionNumber: 1,
    publishedAt: '2026-12-26T00:00:00.000Z',
    createdAt: '2026-12-26T00:00:00.000Z',
    readAt: null,
    ...changes,
  }
}
