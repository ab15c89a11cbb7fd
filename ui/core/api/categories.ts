import type {
  CategoryCreateBody,
  CategoryGuideBody,
  CategoryMoveBody,
  CategoryNameBody,
  CategorySettingsBody,
} from '../../../contract/api/categories.ts'
import type { ExpectedDeletion, Id } from '../../../contract/api/common.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { call } from '../http/call.ts'

export function listCategories(workspaceId: Id, options?: ApiRequestOptions) {
  return call('GET /api/workspaces/:workspaceId/categories', { workspaceId }, options)
}

export function createCategory(workspaceId: Id, body: CategoryCreateBody) {
  return call('POST /api/workspaces/:workspaceId/categories', { workspaceId, body })
}

export function getCategory(workspaceId: Id, categoryId: Id, options?: ApiRequestOptions) {
  const sent = { workspaceId, categoryId }
  return call('GET /api/workspaces/:workspaceId/categories/:categoryId', sent, options)
}

export function updateCategory(workspaceId: Id, categoryId: Id, body: CategoryNameBody) {
  const sent = { workspaceId, categoryId, body }
  return call('PUT /api/workspaces/:workspaceId/categories/:categoryId', sent)
}

export function moveCategory(workspaceId: Id, categoryId: Id, body: CategoryMoveBody) {
  const sent = { workspaceId, categoryId, body }
  return call('PUT /api/workspaces/:workspaceId/categories/:categoryId/move', sent)
}

export function updateCategorySettings(
  workspaceId: Id,
  categoryId: Id,
  body: CategorySettingsBody,
) {
  const sent = { workspaceId, categoryId, body }
  return call('PUT /api/workspaces/:workspaceId/categories/:categoryId/settings', sent)
}

export function updateCategoryGuide(workspaceId: Id, categoryId: Id, body: CategoryGuideBody) {
  const sent = { workspaceId, categoryId, body }
  return call('PUT /api/workspaces/:workspaceId/categories/:categoryId/guide', sent)
}

/** Names all that went with the category. */
export function deleteCategory(workspaceId: Id, categoryId: Id, query: ExpectedDeletion) {
  const sent = { workspaceId, categoryId, query }
  return call('DELETE /api/workspaces/:workspaceId/categories/:categoryId', sent)
}

export function getCategoryImpactSummary(
  workspaceId: Id,
  categoryId: Id,
  options?: ApiRequestOptions,
) {
  const sent = { workspaceId, categoryId }
  return call('GET /api/workspaces/:workspaceId/categories/:categoryId/impact', sent, options)
}

export function listCategoryVersions(workspaceId: Id, categoryId: Id) {
  const sent = { workspaceId, categoryId }
  return call('GET /api/workspaces/:workspaceId/categories/:categoryId/versions', sent)
}

export function getCategoryVersion(
  workspaceId: Id,
  categoryId: Id,
  versionId: Id,
  options?: ApiRequestOptions,
) {
  return call(
    'GET /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId',
    { workspaceId, categoryId, versionId },
    options,
  )
}

export function restoreCategoryVersion(
  workspaceId: Id,
  categoryId: Id,
  versionId: Id,
  expectedLatestVersionNumber?: number,
) {
  return call(
    'POST /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId/restore',
    { workspaceId, categoryId, versionId, query: { expectedLatestVersionNumber } },
  )
}
