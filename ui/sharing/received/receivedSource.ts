import type { Id } from '../../../contract/api/common.ts'
import {
  getReceivedSharedCategoryPreview,
  getReceivedSharedDocument,
  getReceivedSharedDocumentVersionComparison,
} from '../../core/api/receivedShares.ts'
import { senderOfBranch } from '../../editors/published/receivedCategories.ts'
import type { ReadingSource } from '../../editors/reading/readingSource.ts'

/** What was shared with the user, or with the workspace they look from. */
export function receivedSource(workspaceId: Id): ReadingSource {
  return {
    key: `received:${workspaceId}`,
    readDocument: (id, signal) => getReceivedSharedDocument(workspaceId, id, { signal }),
    readCategory: ({ key, path, id }) =>
      getReceivedSharedCategoryPreview(workspaceId, senderOfBranch(key), path, id),
    readVersions: (id) => getReceivedSharedDocumentVersionComparison(workspaceId, id),
  }
}
