import type {
  Category,
  CategoryCreateBody,
  CategoryDeletion,
  CategoryDetail,
  CategoryGuideBody,
  CategoryImpactSummary,
  CategoryMoveBody,
  CategoryNameBody,
  CategorySettingsBody,
  CategoryVersion,
  CategoryVersionDetail,
} from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import { queryOf } from './query.ts'
import { write } from './write.ts'

export function listCategories(
  workspaceId: Id,
  options?: ApiRequestOptions<readonly Category[]>,
): Promise<readonly Category[]> {
  return request(`/api/workspaces/${workspaceId}/categories`, options)
}

export function createCategory(workspaceId: Id, record: CategoryCreateBody): Promise<Category> {
  return write('POST', `/api/workspaces/${workspaceId}/categories`, record)
}

export function getCategory(
  workspaceId: Id,
  categoryId: Id,
  options?: ApiRequestOptions<CategoryDetail>,
): Promise<CategoryDetail> {
  return request(`/api/workspaces/${workspaceId}/categories/${categoryId}`, options)
}

export function updateCategory(
  workspaceId: Id,
  categoryId: Id,
  record: CategoryNameBody,
): Promise<CategoryDetail> {
  return write('PUT', `/api/workspaces/${workspaceId}/categories/${categoryId}`, record)
}

export function moveCategory(
  workspaceId: Id,
  categoryId: Id,
  record: CategoryMoveBody,
): Promise<CategoryDetail> {
  return write('PUT', `/api/workspaces/${workspaceId}/categories/${categoryId}/move`, record)
}

export function updateCategorySettings(
  workspaceId: Id,
  categoryId: Id,
  record: CategorySettingsBody,
): Promise<CategoryDetail> {
  return write('PUT', `/api/workspaces/${workspaceId}/categories/${categoryId}/settings`, record)
}

export function updateCategoryGuide(
  workspaceId: Id,
  categoryId: Id,
  record: CategoryGuideBody,
): Promise<CategoryDetail> {
  return write('PUT', `/api/workspaces/${workspaceId}/categories/${categoryId}/guide`, record)
}

/** Names all that went with the category, where the server says it. */
export function deleteCategory(
  workspaceId: Id,
  categoryId: Id,
): Promise<CategoryDeletion | undefined> {
  return write('DELETE', `/api/workspaces/${workspaceId}/categories/${categoryId}`)
}

export function getCategoryImpactSummary(
  workspaceId: Id,
  categoryId: Id,
  options?: ApiRequestOptions<CategoryImpactSummary>,
): Promise<CategoryImpactSummary> {
  return request(`/api/workspaces/${workspaceId}/categories/${categoryId}/impact`, options)
}

export function listCategoryVersions(
  workspaceId: Id,
  categoryId: Id,
): Promise<readonly CategoryVersion[]> {
  return request(`/api/workspaces/${workspaceId}/categories/${categoryId}/versions`)
}

export function getCategoryVersion(
  workspaceId: Id,
  categoryId: Id,
  versionId: Id,
  options?: ApiRequestOptions<CategoryVersionDetail>,
): Promise<CategoryVersionDetail> {
  return request(
    `/api/workspaces/${workspaceId}/categories/${categoryId}/versions/${versionId}`,
    options,
  )
}

export function restoreCategoryVersion(
  workspaceId: Id,
  categoryId: Id,
  versionId: Id,
  expectedLatestVersionNumber?: number | null,
): Promise<CategoryDetail> {
  return write(
    'POST',
    `/api/workspaces/${workspaceId}/categories/${categoryId}/versions/${versionId}/restore${queryOf({ expectedLatestVersionNumber })}`,
  )
}
