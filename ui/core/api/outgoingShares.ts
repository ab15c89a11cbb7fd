import type { Id } from '../../../contract/api/common.ts'
import type { PublicLinkCreateRequest } from '../../../contract/api/links.ts'
import type { DirectShareRequest } from '../../../contract/api/shares.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { call } from '../http/call.ts'

export function sharePublishedDocuments(workspaceId: Id, body: DirectShareRequest) {
  return call('POST /api/workspaces/:workspaceId/shared-documents/shares', { workspaceId, body })
}

export function listOutgoingSharedDocuments(workspaceId: Id, options?: ApiRequestOptions) {
  return call('GET /api/workspaces/:workspaceId/shared-documents/shares', { workspaceId }, options)
}

export function createPublicShareLink(workspaceId: Id, body: PublicLinkCreateRequest) {
  return call('POST /api/workspaces/:workspaceId/public-links', { workspaceId, body })
}

export function listWorkspacePublicShareLinks(workspaceId: Id, options?: ApiRequestOptions) {
  return call('GET /api/workspaces/:workspaceId/public-links', { workspaceId }, options)
}

export function getWorkspacePublicShareLinkDetail(workspaceId: Id, linkId: Id) {
  return call('GET /api/workspaces/:workspaceId/public-links/:linkId', { workspaceId, linkId })
}
