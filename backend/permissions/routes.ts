import { z } from 'zod'
import { type Access, admin, type Membership, member } from '../http/access.ts'
import { id, queryId, role, rows } from '../http/input.ts'
import { route } from '../http/route.ts'
import { workspaceFailure } from '../workspaces/failures.ts'
import { readIntegrationAccess } from '../workspaces/queries.ts'
import { readIntegrationPermissions, saveIntegrationPermissions } from './integrations.ts'
import { readResourcePermissions, saveResourcePermissions } from './resources.ts'

/** Alone in a workspace there is nobody to give rights to. */
const teamAdmin: Access<{ readonly workspaceId: number }, Membership, 'ADMIN'> = {
  ...admin,
  admit: (caller, parameters) => {
    const grant = admin.admit(caller, parameters)
    if (grant.workspace.scope === 'PERSONAL') throw workspaceFailure('PERSONAL_WORKSPACE')
    return grant
  },
}

const target = { targetType: z.enum(['CATEGORY', 'DOCUMENT']), targetId: queryId }

export const permissionRoutes = [
  route('GET /api/workspaces/:workspaceId/integration-permissions', teamAdmin, (call) =>
    readIntegrationPermissions(call.database, call.workspace.id),
  ),

  route('PUT /api/workspaces/:workspaceId/integration-permissions', teamAdmin, {
    body: z.object({
      roles: rows(z.object({ role, ai: z.boolean(), git: z.boolean() })),
      members: rows(z.object({ memberId: id, ai: z.boolean(), git: z.boolean() })),
    }),
    run: (call) => {
      saveIntegrationPermissions(call, call.workspace.id, call.body)
      return readIntegrationPermissions(call.database, call.workspace.id)
    },
  }),

  route('GET /api/workspaces/:workspaceId/integration-permissions/access', member, (call) =>
    readIntegrationAccess(call.database, call.member.id),
  ),

  route('GET /api/workspaces/:workspaceId/resource-permissions', teamAdmin, {
    query: target,
    run: (call) => readResourcePermissions(call.database, call.workspace.id, call.query),
  }),

  route('PUT /api/workspaces/:workspaceId/resource-permissions', teamAdmin, {
    query: target,
    body: z.object({
      members: rows(
        z.object({
          memberId: id,
          canEdit: z.boolean(),
          canReview: z.boolean(),
          canPublish: z.boolean(),
        }),
      ),
    }),
    run: (call) => {
      saveResourcePermissions(call, call.workspace.id, call.query, call.body)
      return readResourcePermissions(call.database, call.workspace.id, call.query)
    },
  }),
]
