import type { Id } from '../../contract/api/common.ts'
import type { WorkspaceActivity } from '../../contract/api/dashboard.ts'
import type { Reader } from '../database/database.ts'
import { ACTIVITY_KINDS, type ActivityKind } from './kinds.ts'

interface ActivityRow extends Omit<WorkspaceActivity, 'eventType'> {
  readonly kind: ActivityKind
}

/** Newest first. With a user only what that user did. */
export function listActivities(
  database: Reader,
  workspaceId: Id,
  onlyBy: Id | null,
): WorkspaceActivity[] {
  return database.all<ActivityRow>`
    SELECT activities.id, document_id AS documentId, version_id AS versionId, draft_id AS draftId,
      actor_role AS actorRole, actor_name AS actorName, username AS actorUsername,
      draft_author_name AS draftAuthorName, message, activities.created_at AS createdAt, kind
    FROM activities LEFT JOIN accounts ON accounts.id = actor_user_id
    WHERE workspace_id = ${workspaceId} AND (document_id IS NOT NULL OR draft_id IS NOT NULL)
      AND (${onlyBy} IS NULL OR actor_user_id = ${onlyBy})
    ORDER BY activities.id DESC LIMIT 2000`.flatMap(({ kind, ...activity }) => {
    const { eventType } = ACTIVITY_KINDS[kind]
    return eventType === null ? [] : { eventType, ...activity }
  })
}
