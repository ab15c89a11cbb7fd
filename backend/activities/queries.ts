import type { Id, Time } from '../../contract/api/common.ts'
import type { DashboardActivity, WorkspaceActivity } from '../../contract/api/dashboard.ts'
import type { Workspace, WorkspaceRole } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import type { Reader } from '../base/database.ts'
import { ACTIVITY_KINDS, type ActivityKind } from './kinds.ts'

interface ActivityRow {
  id: Id
  kind: ActivityKind
  title: string
  message: string
  document_id: Id | null
  version_id: Id | null
  draft_id: Id | null
  actor_role: WorkspaceRole | null
  actor_name: string
  actor_username: string | null
  draft_author_name: string | null
  created_at: Time
}

/** Newest first. With a user only what that user did. */
export function listActivities(
  database: Reader,
  workspaceId: Id,
  onlyBy: Id | null,
): WorkspaceActivity[] {
  return database.all<ActivityRow>`
    SELECT activities.*, username AS actor_username
    FROM activities LEFT JOIN accounts ON accounts.id = actor_user_id
    WHERE workspace_id = ${workspaceId} AND (document_id IS NOT NULL OR draft_id IS NOT NULL)
      AND (${onlyBy} IS NULL OR actor_user_id = ${onlyBy})
    ORDER BY activities.id DESC LIMIT 2000`.flatMap((row) => {
    const { eventType } = ACTIVITY_KINDS[row.kind]
    return eventType === null
      ? []
      : {
          id: row.id,
          documentId: row.document_id,
          versionId: row.version_id,
          draftId: row.draft_id,
          eventType,
          actorRole: row.actor_role,
          actorName: row.actor_name,
          actorUsername: row.actor_username,
          draftAuthorName: row.draft_author_name,
          message: row.message,
          createdAt: row.created_at,
        }
  })
}

/**
 * The newest twenty, the same for every member but for the menus that a click may open. A share names
 * its recipient, so it is told only to those who may read the shares.
 */
export function listRecentActivities(
  database: Reader,
  workspace: Workspace,
  readsShares: boolean,
): DashboardActivity[] {
  const rows = database.all<ActivityRow>`
    SELECT id, kind, title, message, created_at FROM activities
    WHERE workspace_id = ${workspace.id} AND kind <> 'REVIEW_CANCELED'
      AND (${readsShares} OR kind <> 'SHARED')
    ORDER BY id DESC LIMIT 20`
  return rows.flatMap(({ id, kind, title, message, created_at }) => {
    const { dashboard } = ACTIVITY_KINDS[kind]
    if (!dashboard) return []
    const { type, tone, label, destination } = dashboard
    return {
      id: String(id),
      type,
      tone,
      label,
      title,
      note: message,
      timestamp: created_at,
      destination: openMenu(workspace, destination),
      method: null,
      endpoint: null,
    }
  })
}

/** A menu that the user can't open would end on the dashboard. */
function openMenu(workspace: Workspace, menu: AppMenuId): AppMenuId {
  const { currentUserRole, sampleWorkspace } = workspace
  switch (menu) {
    case 'share-management':
      return currentUserRole === 'ADMIN' && !sampleWorkspace ? menu : 'shared'
    case 'review-center':
      return workspace.canAccessReviewCenter ? menu : 'docs'
    case 'drafts':
      return workspace.canAccessDrafts ? menu : 'docs'
    case 'received-shared':
      return sampleWorkspace ? 'docs' : menu
    case 'git-integration':
      return workspace.canUseGitIntegration ? menu : 'docs'
    default:
      return menu
  }
}
