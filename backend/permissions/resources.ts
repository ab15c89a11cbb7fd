import type { Id } from '../../contract/api/common.ts'
import type {
  ResourcePermissionBody,
  ResourcePermissionGrant,
  ResourcePermissionQuery,
  ResourcePermissionSet,
} from '../../contract/api/permissions.ts'
import type { WorkspaceMember } from '../../contract/api/workspaces.ts'
import { describeGrant, type Right } from '../../contract/rights.ts'
import type { Change } from '../base/change.ts'
import { Rights } from '../base/rights.ts'
import type { Reader } from '../database/database.ts'
import { tellTeam } from '../workspaces/events.ts'
import { workspaceFailure } from '../workspaces/failures.ts'
import { listMembers } from '../workspaces/queries.ts'

interface FoundTarget {
  readonly label: string
  readonly categoryId: Id | null
}

export function readResourcePermissions(
  database: Reader,
  workspaceId: Id,
  target: ResourcePermissionQuery,
): ResourcePermissionSet {
  const found = requireTarget(database, workspaceId, target)
  return {
    targetType: target.targetType,
    targetId: target.targetId,
    targetLabel: found.label,
    members: listMembers(database, workspaceId).map((member) =>
      grantOf(database, member, target, found.categoryId),
    ),
  }
}

/** Takes the place of the direct grants of the members named. Those of administrators wait unchanged. */
export function saveResourcePermissions(
  change: Change,
  workspaceId: Id,
  target: ResourcePermissionQuery,
  { members }: ResourcePermissionBody,
) {
  const { database } = change
  requireTarget(database, workspaceId, target)
  const [categoryId, documentId] = columnsOf(target)
  const grantees = new Set(
    listMembers(database, workspaceId).flatMap(({ id, role }) => (role === 'ADMIN' ? [] : id)),
  )
  for (const { memberId, canEdit, canReview, canPublish } of members) {
    if (!grantees.has(memberId)) continue
    database.run`
      DELETE FROM grants WHERE member_id = ${memberId}
        AND category_id IS ${categoryId} AND document_id IS ${documentId}`
    if (!canEdit && !canReview && !canPublish) continue
    database.run`
      INSERT INTO grants (member_id, category_id, document_id, can_edit, can_review, can_publish)
      VALUES (${memberId}, ${categoryId}, ${documentId}, ${canEdit}, ${canReview}, ${canPublish})`
  }
  tellTeam(change, workspaceId, 'workspaces', 'collaboration')
}

function grantOf(
  database: Reader,
  member: WorkspaceMember,
  target: ResourcePermissionQuery,
  categoryId: Id | null,
): ResourcePermissionGrant {
  const rights = new Rights(database, member.id, member.role)
  const may = (right: Right) =>
    target.targetType === 'DOCUMENT'
      ? rights.onDocument(right, { id: target.targetId, categoryId })
      : rights.onCategory(right, target.targetId)
  const granted = { canEdit: may('edit'), canReview: may('review'), canPublish: may('publish') }
  return describeGrant(
    member,
    target.targetType,
    granted,
    readDirectGrant(database, member.id, target),
  )
}

function readDirectGrant(database: Reader, memberId: Id, target: ResourcePermissionQuery) {
  const [categoryId, documentId] = columnsOf(target)
  const row = database.one<{ edit: number; review: number; publish: number }>`
    SELECT can_edit AS edit, can_review AS review, can_publish AS publish FROM grants
    WHERE member_id = ${memberId} AND category_id IS ${categoryId} AND document_id IS ${documentId}`
  return (
    row && { canEdit: row.edit === 1, canReview: row.review === 1, canPublish: row.publish === 1 }
  )
}

function requireTarget(
  database: Reader,
  workspaceId: Id,
  { targetType, targetId }: ResourcePermissionQuery,
): FoundTarget {
  const found =
    targetType === 'DOCUMENT'
      ? database.one<FoundTarget>`
          SELECT title AS label, category_id AS categoryId FROM documents
          WHERE id = ${targetId} AND workspace_id = ${workspaceId}`
      : database.one<FoundTarget>`
          SELECT name AS label, parent_id AS categoryId FROM categories
          WHERE id = ${targetId} AND workspace_id = ${workspaceId}`
  if (!found) throw workspaceFailure('PERMISSION_TARGET_NOT_FOUND')
  return found
}

function columnsOf({
  targetType,
  targetId,
}: ResourcePermissionQuery): readonly [categoryId: Id | null, documentId: Id | null] {
  return targetType === 'CATEGORY' ? [targetId, null] : [null, targetId]
}
