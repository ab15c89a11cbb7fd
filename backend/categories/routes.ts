import { z } from 'zod'
import type { Category } from '../../contract/api/categories.ts'
import {
  categoryDetail,
  categoryImpact,
  categoryVersionDetail,
  listCategories,
  listCategoryVersions,
  readCategory,
} from '../content/categories.ts'
import { headerRows } from '../content/content.ts'
import { expectedDeletion } from '../documents/deletion.ts'
import { admin, member, onCategory } from '../http/access.ts'
import { id, name, queryId } from '../http/input.ts'
import { madeOnce } from '../http/madeOnce.ts'
import { route } from '../http/route.ts'
import { baseUrl, guideContent } from './content.ts'
import { categoryFailure } from './failures.ts'
import {
  createCategory,
  deleteCategory,
  moveCategory,
  restoreCategory,
  saveCategory,
} from './rules.ts'

const canSave = onCategory('administer', () => categoryFailure('TEAM_CATEGORY_NEEDS_REVIEW'))

export const categoryRoutes = [
  route(
    'GET /api/workspaces/:workspaceId/categories',
    member,
    madeOnce(({ database, parameters }) => listCategories(database, parameters.workspaceId)),
  ),
  route('POST /api/workspaces/:workspaceId/categories', admin, {
    body: z.object({ name, parentId: id.nullable().default(null) }),
    run: (call): Category => {
      const created = readCategory(call.database, createCategory(call, call.body))
      const { id, name, parentId, sortOrder } = created
      return { id, name, parentId, sortOrder, documentCount: 0 }
    },
  }),
  route('GET /api/workspaces/:workspaceId/categories/:categoryId', onCategory('read'), (call) =>
    categoryDetail(call, call.category.id),
  ),
  route('PUT /api/workspaces/:workspaceId/categories/:categoryId', canSave, {
    body: z.object({ name }),
    run: (call) => {
      saveCategory(call, call.category.id, call.body)
      return categoryDetail(call, call.category.id)
    },
  }),
  route('PUT /api/workspaces/:workspaceId/categories/:categoryId/settings', canSave, {
    body: z.object({ baseUrl, headers: headerRows }),
    run: (call) => {
      saveCategory(call, call.category.id, call.body)
      return categoryDetail(call, call.category.id)
    },
  }),
  route('PUT /api/workspaces/:workspaceId/categories/:categoryId/guide', canSave, {
    largeBody: true,
    body: z.object({ guideContent }),
    run: (call) => {
      saveCategory(call, call.category.id, call.body)
      return categoryDetail(call, call.category.id)
    },
  }),
  route('PUT /api/workspaces/:workspaceId/categories/:categoryId/move', onCategory('administer'), {
    body: z.object({ parentId: id.nullable().default(null), targetIndex: z.number().int() }),
    run: (call) => {
      moveCategory(call, call.category.id, call.body)
      return categoryDetail(call, call.category.id)
    },
  }),
  route('DELETE /api/workspaces/:workspaceId/categories/:categoryId', onCategory('administer'), {
    long: true,
    query: expectedDeletion,
    run: (call) => deleteCategory(call, call.category.id, call.query),
  }),
  route(
    'GET /api/workspaces/:workspaceId/categories/:categoryId/impact',
    onCategory('read'),
    (call) => categoryImpact(call.database, call.category.id, call.now),
  ),
  route(
    'GET /api/workspaces/:workspaceId/categories/:categoryId/versions',
    onCategory('read'),
    ({ database, category }) => listCategoryVersions(database, category.id),
  ),
  route(
    'GET /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId',
    onCategory('read'),
    ({ database, category, parameters }) =>
      categoryVersionDetail(database, category.id, parameters.versionId),
  ),
  route(
    'POST /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId/restore',
    onCategory('administer'),
    {
      query: { expectedLatestVersionNumber: queryId.optional() },
      run: (call) => {
        const { category, parameters, query } = call
        restoreCategory(call, category.id, parameters.versionId, query.expectedLatestVersionNumber)
        return categoryDetail(call, category.id)
      },
    },
  ),
]
