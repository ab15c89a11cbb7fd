import type { PublishedDocument } from '../../contract/api/published.ts'
import {
  getPublicShareCategoryPreview,
  getPublicShareDocument,
  getPublicShareDocumentVersionComparison,
  listPublicShareDocuments,
} from '../../ui/core/api/publicLinks.ts'
import { ApiError, isApiReadAccessDenied } from '../../ui/core/http/apiError.ts'
import { translate } from '../../ui/core/language/translate.ts'
import { findPublishedCategory } from '../../ui/editors/published/branches.ts'
import type { PublishedCategoryNode } from '../../ui/editors/published/publishedCategoryNode.ts'
import type { ReadingSource } from '../../ui/editors/reading/readingSource.ts'
import type { OpenReading } from '../../ui/editors/reading/useReadingPane.ts'
import { publicLinkErrorMessage } from './linkMessages.ts'
import { buildLinkTree } from './linkTree.ts'

/** What opens a link. */
export interface LinkKey {
  readonly token: string
  readonly password: string | null
}

export function linkSource(
  { token, password }: LinkKey,
  /** Takes a newer list, in which the category that is read has another place. */
  onList: (documents: readonly PublishedDocument[]) => void,
): ReadingSource {
  const readCategory = ({ path }: PublishedCategoryNode) =>
    getPublicShareCategoryPreview(token, path, password)
  return {
    key: `link:${token}`,
    readDocument: (id) => getPublicShareDocument(token, id, password),
    readCategory: async (node) => {
      try {
        return await readCategory(node)
      } catch (failure) {
        if (!(failure instanceof ApiError && failure.status === 410)) throw failure
        // It is asked for by its path, which changes when it or one above it is renamed or moved.
        const documents = await listPublicShareDocuments(token, password)
        const present = findPublishedCategory(buildLinkTree(documents), node.key)
        if (!present) throw failure
        onList(documents)
        return await readCategory(present)
      }
    },
    readVersions: (id) => getPublicShareDocumentVersionComparison(token, id, password),
  }
}

/** A refused read concerns the whole link: it is told beside the tree, and what asked for it closes. */
export function withoutRefused(reading: OpenReading): {
  readonly shown: OpenReading
  readonly refusal: string | null
} {
  const { document, category, comparison } = reading
  const closed: OpenReading = { ...reading, selection: { kind: 'nothing' } }
  const reads = [
    [document.failure, closed, '공개 문서 접근 권한을 확인하지 못했습니다.'],
    [category.failure, closed, '카테고리 접근 권한을 확인하지 못했습니다.'],
    [
      comparison?.failure,
      { ...reading, comparison: null },
      '공개 문서 버전 접근 권한을 확인하지 못했습니다.',
    ],
  ] as const
  for (const [failure, shown, otherwise] of reads) {
    if (isApiReadAccessDenied(failure)) {
      return { shown, refusal: publicLinkErrorMessage(failure, translate(otherwise)) }
    }
  }
  return { shown: reading, refusal: null }
}
