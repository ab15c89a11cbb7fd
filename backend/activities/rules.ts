import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { fill } from '../base/text.ts'
import type { Membership } from '../http/access.ts'
import { ACTIVITY_KINDS, type ActivityKind } from './kinds.ts'

interface Activity {
  readonly kind: ActivityKind
  /** The document's or category's name; for a share also recipient and version. */
  readonly title: string
  /** What the kind's note names, such as a version number. */
  readonly values?: readonly (string | number)[]
  /** A change of a category names no document and no draft: only the dashboard tells of it. */
  readonly documentId?: Id | null
  readonly versionId?: Id
  readonly draftId?: Id
  /** Also of a category's draft. Who may not know of it isn't told. */
  readonly aboutDraftId?: Id
  readonly draftAuthorName?: string
}

/** Who did it, as every call in a workspace carries it; null for Git on its own. */
type Actor = Pick<Membership, 'user' | 'member'> | null

export function recordActivity(
  { database, now }: Change,
  workspaceId: Id,
  actor: Actor,
  activity: Activity,
) {
  database.run`
    INSERT INTO activities (workspace_id, kind, title, message, document_id, version_id, draft_id,
      actor_user_id, actor_role, actor_name, draft_author_name, about_draft_id, created_at)
    VALUES (${workspaceId}, ${activity.kind}, ${activity.title},
      ${fill(ACTIVITY_KINDS[activity.kind].note, ...(activity.values ?? []))},
      ${activity.documentId ?? null}, ${activity.versionId ?? null}, ${activity.draftId ?? null},
      ${actor?.user.id ?? null}, ${actor?.member.role ?? null},
      ${actor?.user.displayName ?? 'Git 자동 동기화'}, ${activity.draftAuthorName ?? null},
      ${activity.aboutDraftId ?? null}, ${now})`
}

/** A new document gets its id only when its draft is approved; what came before belongs to it, too. */
export function assignActivities({ database }: Change, draftId: Id, documentId: Id) {
  database.run`
    UPDATE activities SET document_id = ${documentId}
    WHERE draft_id = ${draftId} AND document_id IS NULL`
}
