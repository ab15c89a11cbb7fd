import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import { countShownRows } from '../../core/components/shownRows.ts'
import type { PublishedCategoryNode } from './publishedCategoryNode.ts'

/** By the key of a branch; a missing one is closed. */
export type OpenMap = Readonly<Record<string, boolean>>

/** A category may be called "constructor". */
export function isBranchOpen(openMap: OpenMap, key: string): boolean {
  return openMap[key] === true
}

export function countShownDocuments(
  branches: readonly PublishedCategoryNode[],
  openMap: OpenMap,
): number {
  return countShownRows(branches, ({ key, children, documents }) =>
    isBranchOpen(openMap, key) ? { branches: children, rows: documents } : null,
  )
}

/** What all rows of a published tree share: its state, and whom they tell of a press. */
export interface PublishedTreeView {
  readonly openMap: OpenMap
  readonly selectedCategoryKey: string | null
  readonly selectedDocumentId: Id | null
  /** The highlight keys of the rows that have just come. */
  readonly recentlyAddedKeys?: ReadonlySet<string>
  /** While these keep their identity, only the rows that change are drawn again. */
  readonly onToggle: (key: string) => void
  readonly onSelectCategory: (key: string) => void
  /** The mouse button goes down on the row; what it selects follows when it comes up. */
  readonly onPressDocument?: (document: PublishedDocument) => void
  readonly onSelectDocument: (document: PublishedDocument) => void
}

export function documentHighlightKey(id: Id): string {
  return `published-document:${id}`
}

export function categoryHighlightKey(key: string): string {
  return `published-category:${key}`
}
