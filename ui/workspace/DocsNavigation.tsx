import { memo, useState } from 'react'
import { DraftList } from './drafts/DraftList.tsx'
import type { DraftStatusFilter } from './drafts/draftGroups.ts'
import type { NavigationInputs } from './navigationInputs.ts'
import { DocsNavigationTree } from './tree/DocsNavigationTree.tsx'
import { useStoredFolds } from './tree/folds.ts'
import './DocsNavigation.css'

/** The left pane of the documents page. Folds and filter outlast a change of mode; a search does not. */
export const DocsNavigation = memo(function DocsNavigation(inputs: NavigationInputs) {
  const storedFolds = useStoredFolds(inputs.page.lists)
  const [filter, setFilter] = useState<DraftStatusFilter>('all')
  return inputs.mode === 'drafts' ? (
    <DraftList {...inputs} filter={filter} onFilterChange={setFilter} />
  ) : (
    <DocsNavigationTree {...inputs} storedFolds={storedFolds} />
  )
})
