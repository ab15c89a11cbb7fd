import type { Id } from '../../../contract/api/common.ts'
import type {
  PublicLinkCreateRequest,
  PublicLinkCreateResult,
  PublicShareLink,
  PublicShareLinkDetail,
} from '../../../contract/api/links.ts'
import type {
  DirectShare,
  DirectShareRequest,
  DirectShareResult,
} from '../../../contract/api/shares.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import { write } from './write.ts'

export function sharePublishedDocuments(
  workspaceId: Id,
  request: DirectShareRequest,
): Promise<DirectShareResult> {
  return write('POST', `/api/workspaces/${workspaceId}/shared-documents/shares`, request)
}

export function listOutgoingSharedDocuments(
  workspaceId: Id,
  options?: ApiRequestOptions<readonly DirectShare[]>,
): Promise<readonly DirectShare[]> {
  return request(`/api/workspaces/${workspaceId}/shared-documents/shares`, options)
}

export function createPublicShareLink(
  workspaceId: Id,
  request: PublicLinkCreateRequest,
): Promise<PublicLinkCreateResult> {
  return write('POST', `/api/workspaces/${workspaceId}/public-links`, request)
}

export function listWorkspacePublicShareLinks(
  workspaceId: Id,
  options?: ApiRequestOptions<readonly PublicShareLink[]>,
): Promise<readonly PublicShareLink[]> {
  return request(`/api/workspaces/${workspaceId}/public-links`, options)
}

export function getWorkspacePublicShareLinkDetail(
  workspaceId: Id,
  linkId: Id,
): Promise<PublicShareLinkDetail> {
  return request(`/api/workspaces/${workspaceId}/public-links/${linkId}`)
}
