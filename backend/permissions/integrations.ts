import type { Id } from '../../contract/api/common.ts'
import type {
  IntegrationMemberGrant,
  IntegrationPermissionBody,
  IntegrationPermissionGrant,
  IntegrationRoleGrant,
} from '../../contract/api/permissions.ts'
import { ROLE_ORDER_ASCENDING, type WorkspaceRole } from '../../contract/api/workspaces.ts'
import type { Change } from '../base/change.ts'
import type { Reader } from '../database/database.ts'
import { tellTeam } from '../workspaces/events.ts'

interface Flags {
  readonly ai: number
  readonly git: number
}

export function readIntegrationPermissions(
  database: Reader,
  workspaceId: Id,
): IntegrationPermissionGrant {
  const stored = database.all<Flags & { role: WorkspaceRole }>`
    SELECT role, ai, git FROM integration_roles WHERE workspace_id = ${workspaceId}`
  const members = database.all<Omit<IntegrationMemberGrant, 'ai' | 'git'> & Flags>`
    SELECT members.id AS memberId, user_id AS userId, username, display_name AS displayName,
      role, ai, git
    FROM members JOIN accounts ON accounts.id = user_id
    WHERE workspace_id = ${workspaceId} ORDER BY members.id`
  return {
    roles: ROLE_ORDER_ASCENDING.toReversed().map((role): IntegrationRoleGrant => {
      const row = stored.find((one) => one.role === role)
      const isAdmin = role === 'ADMIN'
      return { role, ai: isAdmin || row?.ai !== 0, git: isAdmin || row?.git === 1 }
    }),
    members: members.map((row) => ({ ...row, ai: row.ai === 1, git: row.git === 1 })),
  }
}

/** Rows that are not named stay as they are. */
export function saveIntegrationPermissions(
  change: Change,
  workspaceId: Id,
  { roles, members }: IntegrationPermissionBody,
) {
  const { database } = change
  for (const { role, ai, git } of roles) {
    database.run`
      INSERT INTO integration_roles (workspace_id, role, ai, git)
      VALUES (${workspaceId}, ${role}, ${ai}, ${git})
      ON CONFLICT DO UPDATE SET ai = excluded.ai, git = excluded.git`
  }
  for (const { memberId, ai, git } of members) {
    database.run`
      UPDATE members SET ai = ${ai}, git = ${git}
      WHERE id = ${memberId} AND workspace_id = ${workspaceId}`
  }
  tellTeam(change, workspaceId, 'workspaces')
}
