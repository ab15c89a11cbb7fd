import type { Id } from '../../contract/api/common.ts'
import type { Reader } from '../database/database.ts'
import { type Access, accessTo, inWorkspace, isSmall, type Membership } from '../http/access.ts'
import { readIntegrationAccess } from '../workspaces/queries.ts'
import { gitFailure } from './failures.ts'
import { findConnection } from './queries.ts'

/** Administrators, and whoever was allowed Git by role or in person. */
export const gitManager = onlyManagers(inWorkspace('VIEWER'))

/** For routes with `:connectionId`. */
export const onConnection = onlyManagers(
  accessTo('connection', findConnection, isSmall, () => gitFailure('CONNECTION_NOT_FOUND'))(
    'VIEWER',
  ),
)

function onlyManagers<Needs, Grant extends Membership>(
  access: Access<Needs, Grant>,
): Access<Needs, Grant, 'ADMIN'> {
  return {
    ...access,
    least: 'ADMIN',
    admit: (caller, parameters) => {
      const grant = access.admit(caller, parameters)
      if (!mayManage(caller.database, grant.member.id)) throw gitFailure('GIT_FORBIDDEN')
      return grant
    },
  }
}

export function mayManage(database: Reader, memberId: Id): boolean {
  return readIntegrationAccess(database, memberId).canUseGitIntegration
}
