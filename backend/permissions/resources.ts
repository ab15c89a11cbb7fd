import type { Id } from '../../contract/api/common.ts'
import type {
  ResourcePermissionBody,
  ResourcePermissionGrant,
  ResourcePermissionQuery,
  ResourcePermissionSet,
} from '../../contract/api/permissions.ts'
import type { WorkspaceMember } from '../../contract/api/workspaces.ts'
import type { Change } from '../base/change.ts'
import { BASE_ROLES, isAtLeast, Rights } from '../base/rights.ts'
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
      describeGrant(database, member, target, found.categoryId),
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

function describeGrant(
  database: Reader,
  member: WorkspaceMember,
  target: ResourcePermissionQuery,
  categoryId: Id | null,
): ResourcePermissionGrant {
  const { role } = member
  const base = BASE_ROLES[target.targetType === 'DOCUMENT' ? 'document' : 'category']
  const rights = new Rights(database, member.id, role)
  const may = (right: 'edit' | 'review' | 'publish') =>
    target.targetType === 'DOCUMENT'
      ? rights.onDocument(right, { id: target.targetId, categoryId })
      : rights.onCategory(right, target.targetId)
  const direct = readDirectGrant(database, member.id, target)
  const grant = {
    canEdit: may('edit'),
    canReview: may('review'),
    canPublish: may('publish'),
    baseCanEdit: isAtLeast(role, base.edit),
    baseCanReview: isAtLeast(role, base.review),
    baseCanPublish: isAtLeast(role, base.publish),
    directCanEdit: direct?.edit === 1,
    directCanReview: direct?.review === 1,
    directCanPublish: direct?.publish === 1,
  }
  const inherits =
    (grant.canEdit && !grant.baseCanEdit) ||
    (grant.canReview && !grant.baseCanReview) ||
    (grant.canPublish && !grant.baseCanPublish)
  return {
    memberId: member.id,
    userId: member.userId,
    username: member.username,
    displayName: member.displayName,
    workspaceRole: role,
    adminLocked: role === 'ADMIN',
    sourceLabel: sourceLabel(role === 'ADMIN', direct !== undefined, inherits),
    canRead: true,
    ...grant,
  }
}

function sourceLabel(isAdmin: boolean, isDirect: boolean, inherits: boolean): string {
  if (isAdmin) return '관리자 전체 권한'
  if (isDirect) return '직접 지정'
  return inherits ? '상위 카테고리 권한' : '워크스페이스 역할'
}

function readDirectGrant(database: Reader, memberId: Id, target: ResourcePermissionQuery) {
  const [categoryId, documentId] = columnsOf(target)
  return database.one<{ edit: number; review: number; publish: number }>`
    SELECT can_edit AS edit, can_review AS review, can_publish AS publish FROM grants
    WHERE member_id = ${memberId} AND category_id IS ${categoryId} AND document_id IS ${documentId}`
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
