import type { Id } from '../../contract/api/common.ts'
import type { WorkspaceMember } from '../../contract/api/workspaces.ts'
import type { Reader } from '../base/database.ts'

/** In order of joining. */
export function listMembers(database: Reader, workspaceId: Id): WorkspaceMember[] {
  return database.all<WorkspaceMember>`
    SELECT members.id, user_id AS userId, username, display_name AS displayName, role
    FROM members JOIN accounts ON accounts.id = user_id
    WHERE workspace_id = ${workspaceId} ORDER BY members.id`
}
