import type { Id } from '../../../contract/api/common.ts'
import type {
  IntegrationPermissionBody,
  PermissionTargetType,
  ResourcePermissionBody,
} from '../../../contract/api/permissions.ts'
import { call } from '../http/call.ts'

export function getWorkspaceIntegrationPermissions(workspaceId: Id) {
  return call('GET /api/workspaces/:workspaceId/integration-permissions', { workspaceId })
}

export function updateWorkspaceIntegrationPermissions(
  workspaceId: Id,
  body: IntegrationPermissionBody,
) {
  return call('PUT /api/workspaces/:workspaceId/integration-permissions', { workspaceId, body })
}

export function getWorkspaceResourcePermissions(
  workspaceId: Id,
  targetType: PermissionTargetType,
  targetId: Id,
) {
  const sent = { workspaceId, query: { targetType, targetId } }
  return call('GET /api/workspaces/:workspaceId/resource-permissions', sent)
}

export function updateWorkspaceResourcePermissions(
  workspaceId: Id,
  targetType: PermissionTargetType,
  targetId: Id,
  body: ResourcePermissionBody,
) {
  const sent = { workspaceId, query: { targetType, targetId }, body }
  return call('PUT /api/workspaces/:workspaceId/resource-permissions', sent)
}
