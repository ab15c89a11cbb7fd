import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocument } from '../../../contract/api/published.ts'

/** A category as readers know it: by the paths of the documents that were published in it. */
export interface PublishedCategoryNode {
  /** Stands for its path; in a link, for its documents. */
  readonly key: string
  readonly name: string
  /** Names from the root. */
  readonly path: readonly string[]
  /** Which of several with this path; else the first. */
  readonly id?: Id
  readonly children: readonly PublishedCategoryNode[]
  /** Those that lie directly in it. */
  readonly documents: readonly PublishedDocument[]
}
