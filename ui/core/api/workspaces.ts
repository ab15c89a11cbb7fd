import type { Id } from '../../../contract/api/common.ts'
import type { DashboardSummary, WorkspaceActivity } from '../../../contract/api/dashboard.ts'
import type {
  Workspace,
  WorkspaceCreateBody,
  WorkspaceSettingsBody,
  WorkspaceUsage,
} from '../../../contract/api/workspaces.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import { write } from './write.ts'

export function listWorkspaces(
  options?: ApiRequestOptions<readonly Workspace[]>,
): Promise<readonly Workspace[]> {
  return request('/api/workspaces', options)
}

export function listWorkspaceUsageSummaries(): Promise<readonly WorkspaceUsage[]> {
  return request('/api/workspaces/usage-summary')
}

export function createWorkspace(record: WorkspaceCreateBody): Promise<Workspace> {
  return write('POST', '/api/workspaces', record)
}

export function updateWorkspaceSettings(
  workspaceId: Id,
  settings: WorkspaceSettingsBody,
): Promise<Workspace> {
  return write('PUT', `/api/workspaces/${workspaceId}/settings`, settings)
}

export function resendPublicShareDomainRequest(workspaceId: Id): Promise<Workspace> {
  return write('POST', `/api/workspaces/${workspaceId}/custom-domain-request/resend`)
}

export function leaveWorkspace(workspaceId: Id): Promise<void> {
  return write('POST', `/api/workspaces/${workspaceId}/leave`)
}

export function deleteWorkspace(workspaceId: Id): Promise<void> {
  return write('DELETE', `/api/workspaces/${workspaceId}`)
}

export function getWorkspaceDashboardSummary(
  workspaceId: Id,
  options?: ApiRequestOptions<DashboardSummary>,
): Promise<DashboardSummary> {
  return request(`/api/workspaces/${workspaceId}/dashboard-summary`, options)
}

export function listDocumentActivities(workspaceId: Id): Promise<readonly WorkspaceActivity[]> {
  return request(`/api/workspaces/${workspaceId}/activities`)
}
