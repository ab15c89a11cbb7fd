import { useCallback, useEffect, useMemo, useState } from 'react'
import type { Category } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import { hasSearchTerms } from '../../core/display/searchTerms.ts'
import { isDemo } from '../../core/http/demoLayer.ts'
import { useIsScreenShown } from '../../core/screens/screenContext.ts'
import type { ListsStore } from '../lists/listsStore.ts'

/** Whether a category is open, for those that were ever opened or closed. */
type OpenStates = ReadonlyMap<Id, boolean>

export type StoredFolds = ReturnType<typeof useStoredFolds>

export interface Folds {
  readonly isOpen: (category: Category) => boolean
  /** The only category that opens or closes with motion. */
  readonly pressedId: Id | null
  readonly press: (id: Id, isOpen: boolean) => void
}

/** Each tab has a page with a tree of its own: a new one looks like the tree that the user comes from. */
const latestStates = new WeakMap<ListsStore, OpenStates>()

/** The folds outside a search. */
export function useStoredFolds(lists: ListsStore) {
  const [states, setStates] = useState<OpenStates>(() => latestStates.get(lists) ?? new Map())
  const isShown = useIsScreenShown()
  useEffect(() => {
    if (isShown) latestStates.set(lists, states)
  }, [isShown, lists, states])
  /** Opens the category and all that hold it. */
  const openPath = useCallback(
    (categoryId: Id | null) => {
      const path = pathOf(lists.read().categoriesById, categoryId)
      setStates((now) =>
        path.every((id) => now.get(id))
          ? now
          : new Map([...now, ...path.map((id) => [id, true] as const)]),
      )
    },
    [lists],
  )
  return useMemo(() => ({ states, setStates, openPath }), [states, openPath])
}

/** A search opens everything and has folds of its own, so the stored ones return after it. */
export function useShownFolds({ states, setStates }: StoredFolds, query: string): Folds {
  const [pressedId, setPressedId] = useState<Id | null>(null)
  const [searchStates, setSearchStates] = useState<OpenStates>(new Map())
  const [lastQuery, setLastQuery] = useState(query)
  if (query !== lastQuery) {
    setLastQuery(query)
    setPressedId(null)
    setSearchStates(new Map())
  }

  const isSearching = hasSearchTerms(query)
  const shown = isSearching ? searchStates : states
  const setShown = isSearching ? setSearchStates : setStates
  const press = useCallback(
    (id: Id, isOpen: boolean) => {
      setPressedId(id)
      setShown((now) => new Map(now).set(id, isOpen))
    },
    [setShown],
  )
  return useMemo(() => {
    const isOpen = ({ id, parentId }: Category) =>
      shown.get(id) ?? (isSearching || (parentId === null && isDemo()))
    return { isOpen, pressedId, press }
  }, [shown, isSearching, pressedId, press])
}

function pathOf(categories: ReadonlyMap<Id, Category>, categoryId: Id | null): readonly Id[] {
  const path: Id[] = []
  for (let id = categoryId; id !== null && !path.includes(id); ) {
    path.push(id)
    id = categories.get(id)?.parentId ?? null
  }
  return path
}
