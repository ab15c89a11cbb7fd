import type { ExpectedDeletion, Id } from '../../../contract/api/common.ts'
import type { DashboardSummary } from '../../../contract/api/dashboard.ts'
import type {
  WorkspaceCreateBody,
  WorkspaceSettingsBody,
} from '../../../contract/api/workspaces.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { call } from '../http/call.ts'

export function listWorkspaces(options?: ApiRequestOptions) {
  return call('GET /api/workspaces', {}, options)
}

export function listWorkspaceUsageSummaries() {
  return call('GET /api/workspaces/usage-summary', {})
}

export function createWorkspace(body: WorkspaceCreateBody) {
  return call('POST /api/workspaces', { body })
}

export function updateWorkspaceSettings(workspaceId: Id, body: WorkspaceSettingsBody) {
  return call('PUT /api/workspaces/:workspaceId/settings', { workspaceId, body })
}

export function resendPublicShareDomainRequest(workspaceId: Id) {
  return call('POST /api/workspaces/:workspaceId/custom-domain-request/resend', { workspaceId })
}

export function leaveWorkspace(workspaceId: Id) {
  return call('POST /api/workspaces/:workspaceId/leave', { workspaceId })
}

export function deleteWorkspace(workspaceId: Id, query: ExpectedDeletion) {
  return call('DELETE /api/workspaces/:workspaceId', { workspaceId, query })
}

export function getWorkspaceImpact(workspaceId: Id) {
  return call('GET /api/workspaces/:workspaceId/impact', { workspaceId })
}

export function getWorkspaceDashboardSummary(
  workspaceId: Id,
  options?: ApiRequestOptions<DashboardSummary>,
) {
  return call('GET /api/workspaces/:workspaceId/dashboard-summary', { workspaceId }, options)
}

export function listDocumentActivities(workspaceId: Id) {
  return call('GET /api/workspaces/:workspaceId/activities', { workspaceId })
}
