import type { Id } from '../../../../contract/api/common.ts'
import type { PublishedDocumentDetail } from '../../../../contract/api/published.ts'
import type { ShareSourceType } from '../../../../contract/api/shares.ts'
import { type Branch, publishedSubtreeDocuments } from '../../../editors/published/branches.ts'

/** What a dialog hands out, as it was when the dialog opened. */
export interface ShareSubject {
  readonly sourceType: ShareSourceType
  /** Of the document or the category. */
  readonly name: string
  readonly categoryPath: readonly string[]
  readonly publishedDocumentIds: readonly Id[]
}

export function documentSubject({
  id,
  title,
  categoryPath,
}: PublishedDocumentDetail): ShareSubject {
  return { sourceType: 'DOCUMENT', name: title, categoryPath, publishedDocumentIds: [id] }
}

export function categorySubject(category: Branch): ShareSubject {
  return {
    sourceType: 'CATEGORY',
    name: category.name,
    categoryPath: category.path,
    publishedDocumentIds: publishedSubtreeDocuments(category).map(({ id }) => id),
  }
}
