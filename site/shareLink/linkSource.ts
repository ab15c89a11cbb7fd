import {
  getPublicShareCategoryPreview,
  getPublicShareDocument,
  getPublicShareDocumentVersionComparison,
} from '../../ui/core/api/publicLinks.ts'
import { isApiReadAccessDenied } from '../../ui/core/http/apiError.ts'
import { translate } from '../../ui/core/language/translate.ts'
import type { ReadingSource } from '../../ui/editors/reading/readingSource.ts'
import type { OpenReading } from '../../ui/editors/reading/useReadingPane.ts'
import { publicLinkErrorMessage } from './linkMessages.ts'

/** What opens a link. */
export interface LinkKey {
  readonly token: string
  readonly password: string | null
}

export function linkSource({ token, password }: LinkKey): ReadingSource {
  return {
    key: `link:${token}`,
    readDocument: (id) => getPublicShareDocument(token, id, password),
    readCategory: ({ path }) => getPublicShareCategoryPreview(token, path, password),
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
