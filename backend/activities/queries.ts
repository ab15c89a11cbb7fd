import type { Id, Time } from '../../contract/api/common.ts'
import type { WorkspaceActivity } from '../../contract/api/dashboard.ts'
import type { WorkspaceRole } from '../../contract/api/workspaces.ts'
import type { Reader } from '../database/database.ts'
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
