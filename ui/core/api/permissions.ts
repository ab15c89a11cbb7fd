import type { Id } from '../../../contract/api/common.ts'
import type {
  IntegrationPermissionBody,
  IntegrationPermissionGrant,
  PermissionTargetType,
  ResourcePermissionBody,
  ResourcePermissionSet,
} from '../../../contract/api/permissions.ts'
import { request } from '../http/request.ts'
import { queryOf } from './query.ts'
import { write } from './write.ts'

export function getWorkspaceIntegrationPermissions(
  workspaceId: Id,
): Promise<IntegrationPermissionGrant> {
  return request(`/api/workspaces/${workspaceId}/integration-permissions`)
}

export function updateWorkspaceIntegrationPermissions(
  workspaceId: Id,
  record: IntegrationPermissionBody,
): Promise<IntegrationPermissionGrant> {
  return write('PUT', `/api/workspaces/${workspaceId}/integration-permissions`, record)
}

export function getWorkspaceResourcePermissions(
  workspaceId: Id,
  targetType: PermissionTargetType,
  targetId: Id,
): Promise<ResourcePermissionSet> {
  return request(resourcePermissionsPath(workspaceId, targetType, targetId))
}

export function updateWorkspaceResourcePermissions(
  workspaceId: Id,
  targetType: PermissionTargetType,
  targetId: Id,
  record: ResourcePermissionBody,
): Promise<ResourcePermissionSet> {
  return write('PUT', resourcePermissionsPath(workspaceId, targetType, targetId), record)
}

function resourcePermissionsPath(
  workspaceId: Id,
  targetType: PermissionTargetType,
  targetId: Id,
): string {
  return `/api/workspaces/${workspaceId}/resource-permissions${queryOf({ targetType, targetId })}`
}
