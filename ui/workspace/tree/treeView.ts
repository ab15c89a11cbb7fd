import type { Id } from '../../../contract/api/common.ts'
import type { BranchFacts } from '../lists/listIndexes.ts'
import type { Page } from '../page/page.ts'
import type { NavigationState, Target } from '../page/pageState.ts'
import type { Rights } from '../page/rights.ts'
import type { Folds } from './folds.ts'
import type { SearchHits } from './search.ts'
import type { CategoryEditing } from './useCategoryEditing.ts'

/** What all branches share. Each row is handed only its part, so that few are drawn again. */
export interface TreeView {
  readonly page: Page
  readonly rights: Rights
  readonly running: NavigationState['running']
  readonly selection: Target | null
  readonly branches: ReadonlyMap<Id, BranchFacts>
  readonly folds: Folds
  readonly editing: CategoryEditing
  readonly hits: SearchHits
  /** The keys of the rows that have just come. */
  readonly newKeys: ReadonlySet<string>
  readonly allowsDrag: boolean
}

export type TreeItemRef = Target<'category' | 'document'>

export function itemKey({ kind, id }: TreeItemRef): string {
  return `${kind}:${id}`
}

export function itemOfKey(key: string | undefined): TreeItemRef | null {
  const [kind, id] = key?.split(':') ?? []
  return kind === 'category' || kind === 'document' ? { kind, id: Number(id) } : null
}

/** 12 px a level, and less where the pane would otherwise have no room left for a title. */
export function indentOf(depth: number, offset: number): string {
  return `min(${depth * 12 + offset}px, 100% - ${140 - depth * 2 - offset}px)`
}

/** No guide line where `indentOf` narrows the levels: it would cross the rows. */
export function guideWidthOf(depth: number): string {
  return `clamp(0px, 100% - ${144 + depth * 10}px, 1px)`
}
