import type {
  IntegrationPermissionBody,
  IntegrationPermissionGrant,
} from '../../contract/api/permissions.ts'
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
