import type {
  IntegrationPermissionBody,
  IntegrationPermissionGrant,
  ResourcePermissionBody,
  ResourcePermissionQuery,
  ResourcePermissionSet,
} from '../../contract/api/permissions.ts'
import { demoResourcePermissions, isOn } from '../answers/permissions.ts'
import { store } from '../store.ts'

export function updateDemoGrants(sent: IntegrationPermissionBody): IntegrationPermissionGrant {
  store.integrationGrants = {
    roles: sent.roles,
    members: store.integrationGrants.members.map((member) => {
      const { ai, git } = sent.members.find((row) => row.memberId === member.memberId) ?? member
      return { ...member, ai, git }
    }),
  }
  return store.integrationGrants
}

export function saveDemoResourceGrants(
  target: ResourcePermissionQuery,
  { members }: ResourcePermissionBody,
): ResourcePermissionSet {
  const named = new Set(members.map(({ memberId }) => memberId))
  const others = store.resourceGrants.filter(
    (grant) => !isOn(grant, target) || !named.has(grant.memberId),
  )
  const given = members.filter(
    ({ canEdit, canReview, canPublish }) => canEdit || canReview || canPublish,
  )
  store.resourceGrants = [...others, ...given.map((member) => ({ ...target, ...member }))]
  return demoResourcePermissions(target)
}
