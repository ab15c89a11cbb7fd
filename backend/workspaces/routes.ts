import { z } from 'zod'
import { expectedDeletion } from '../documents/deletion.ts'
import { admin, member, user } from '../http/access.ts'
import { name, role } from '../http/input.ts'
import { route } from '../http/route.ts'
import { tellUsers } from './events.ts'
import { requireConfirmed, workspaceImpact } from './impact.ts'
import { listMembers, listUsage, listWorkspaces, readMember, readWorkspace } from './queries.ts'
import {
  changeRole,
  countNewDomainRequest,
  countRepeatedDomainRequest,
  createWorkspace,
  deleteWorkspace,
  findOtherMember,
  leaveWorkspace,
  repeatDomainRequest,
  saveSettings,
} from './rules.ts'

const LONGEST_LOGO = 300_000

export const workspaceRoutes = [
  route('GET /api/workspaces', user, (call) => listWorkspaces(call.database, call.user.id)),

  route('POST /api/workspaces', user, {
    body: z.object({ name, scope: z.enum(['PERSONAL', 'TEAM']) }),
    run: (call) => {
      const id = createWorkspace(call, call.user.id, call.body)
      tellUsers(call, [call.user.id], id, 'workspaces')
      return readWorkspace(call.database, id, call.user.id)
    },
  }),

  route('GET /api/workspaces/usage-summary', user, (call) =>
    listUsage(call.database, call.user.id),
  ),

  route('PUT /api/workspaces/:workspaceId/settings', admin, {
    body: z.object({
      name: name.optional(),
      xmlEnabled: z.boolean(),
      brandingName: z.string().trim().max(120).nullable().transform(emptyToNull),
      brandingLogoDataUrl: z.string().max(LONGEST_LOGO).nullable().transform(pictureOrNull),
      hideQuorvaneBranding: z.boolean(),
      publicShareDomain: z.string().max(253),
    }),
    prepare: (call) => countNewDomainRequest(call, call.body),
    run: (call) => {
      saveSettings(call, call.body)
      return readWorkspace(call.database, call.workspace.id, call.user.id)
    },
  }),

  route('POST /api/workspaces/:workspaceId/custom-domain-request/resend', admin, {
    prepare: countRepeatedDomainRequest,
    run: (call) => {
      repeatDomainRequest(call)
      return readWorkspace(call.database, call.workspace.id, call.user.id)
    },
  }),

  route('POST /api/workspaces/:workspaceId/leave', member, (call) =>
    leaveWorkspace(call, call.workspace, { id: call.member.id, userId: call.user.id }),
  ),

  route('GET /api/workspaces/:workspaceId/impact', admin, (call) =>
    workspaceImpact(call.database, call.workspace.id, call.now),
  ),

  route('DELETE /api/workspaces/:workspaceId', admin, {
    long: true,
    query: expectedDeletion,
    run: (call) => {
      requireConfirmed(call, call.workspace.id, call.query)
      deleteWorkspace(call, call.workspace.id)
    },
  }),

  route('GET /api/workspaces/:workspaceId/members', member, (call) =>
    listMembers(call.database, call.workspace.id),
  ),

  route('PUT /api/workspaces/:workspaceId/members/:memberId/role', admin, {
    body: z.object({ role }),
    run: (call) => {
      const other = findOtherMember(call, call.parameters.memberId)
      changeRole(call, call.workspace.id, other, call.body.role)
      return readMember(call.database, other.id)
    },
  }),

  route('DELETE /api/workspaces/:workspaceId/members/:memberId', admin, (call) =>
    leaveWorkspace(call, call.workspace, findOtherMember(call, call.parameters.memberId)),
  ),
]

/** Never an address, which every visitor's browser would ask. A window may still send one that was stored earlier. */
function pictureOrNull(logo: string | null): string | null {
  return logo !== null && /^data:image\//i.test(logo) ? logo : null
}

function emptyToNull(text: string | null): string | null {
  return text || null
}
