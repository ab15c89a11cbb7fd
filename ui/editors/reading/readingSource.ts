import type { Id } from '../../../contract/api/common.ts'
import type { CategoryPreview, PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { PublishedVersions } from '../comparison/VersionHistoryModal.tsx'
import type { PublishedCategoryNode } from '../published/publishedCategoryNode.ts'

/** The routes by which one place reads published documents. */
export interface ReadingSource {
  /** "workspace:7", "received:7", "link:<token>": no answer is shown under another. */
  readonly key: string
  readonly readDocument: (id: Id, signal: AbortSignal) => Promise<PublishedDocumentDetail>
  readonly readCategory: (
    node: PublishedCategoryNode,
    signal: AbortSignal,
  ) => Promise<CategoryPreview>
  readonly readVersions: (id: Id, signal: AbortSignal) => Promise<PublishedVersions>
}

/** What is chosen in the tree, as the list knows it now. */
export type ReadingSelection =
  | { readonly kind: 'nothing' }
  | { readonly kind: 'category'; readonly node: PublishedCategoryNode }
  | {
      readonly kind: 'document'
      readonly id: Id
      /** Of its list item: when that names another version, the document is read again. */
      readonly sourceVersionId: Id
    }
