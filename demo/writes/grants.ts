import type {
  IntegrationPermissionBody,
  IntegrationPermissionGrant,
  ResourcePermissionBody,
  ResourcePermissionSet,
} from '../../contract/api/permissions.ts'
import { demoResourcePermissions, isOn, permissionTargetOf } from '../answers/permissions.ts'
import { store } from '../store.ts'

export function updateDemoGrants(
  sent: Partial<IntegrationPermissionBody>,
): IntegrationPermissionGrant {
  const { roles, members } = store.integrationGrants
  store.integrationGrants = {
    roles: sent.roles ?? roles,
    members: members.map((member) => {
      const { ai, git } = sent.members?.find((row) => row.memberId === member.memberId) ?? member
      return { ...member, ai, git }
    }),
  }
  return store.integrationGrants
}

export function saveDemoResourceGrants(
  query: URLSearchParams,
  { members = [] }: Partial<ResourcePermissionBody>,
): ResourcePermissionSet {
  const target = permissionTargetOf(query)
  const named = new Set(members.map(({ memberId }) => memberId))
  const others = store.resourceGrants.filter(
    (grant) => !isOn(grant, target) || !named.has(grant.memberId),
  )
  const given = members.filter(
    ({ canEdit, canReview, canPublish }) => canEdit || canReview || canPublish,
  )
  store.resourceGrants = [...others, ...given.map((member) => ({ ...target, ...member }))]
  return demoResourcePermissions(query)
}
