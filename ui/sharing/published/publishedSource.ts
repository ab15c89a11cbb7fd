/*
 * Adapts the shared-document calls of one workspace to the ReadingSource shape, so a reader passes
 * ids and paths and need not know the workspace.
 */
import type { Id } from '../../../contract/api/common.ts'
import { listCategories } from '../../core/api/categories.ts'
import {
  getSharedCategoryPreviewByPath,
  getSharedDocument,
  getSharedDocumentCategoryPreview,
  getSharedDocumentVersionComparison,
} from '../../core/api/publishedDocuments.ts'
import type { ReadingSource } from '../../editors/reading/readingSource.ts'

export function publishedSource(workspaceId: Id): ReadingSource {
  return {
    key: `workspace:${workspaceId}`,
    readDocument: (id, signal) => getSharedDocument(workspaceId, id, { signal }),
    // A document further down would answer with the settings of its own category.
    readCategory: ({ path, id, documents: [own] }) =>
      own
        ? getSharedDocumentCategoryPreview(workspaceId, own.id)
        : getSharedCategoryPreviewByPath(workspaceId, path, id),
    // Both answers are needed, so if either call fails the whole read fails. The categories are
    // written last and win over a field of that name in the comparison.
    readVersions: async (id) => {
      const [versions, categories] = await Promise.all([
        getSharedDocumentVersionComparison(workspaceId, id),
        listCategories(workspaceId),
      ])
      return { ...versions, categories }
    },
  }
}
