import { createContext, type ReactNode, use, useEffect, useMemo, useSyncExternalStore } from 'react'
import { useWorkspaceDeletions, useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { useIsScreenShown, useScreenContext } from '../../core/screens/screenContext.ts'
import { useSecondTry } from '../../core/state/useSecondTry.ts'
import { createListsStore, type Lists, type ListsStore } from './listsStore.ts'

const ListsContext = createContext<ListsStore | null>(null)

/** Reads the categories, documents and drafts of the workspace for all pages, and keeps them current. */
export function WorkspaceLists({ children }: { readonly children: ReactNode }) {
  const { id, scope } = useScreenContext().workspace
  const store = useMemo(() => createListsStore({ id, scope }), [id, scope])
  useEffect(() => void store.reload(), [store])
  useWorkspaceNews('workflow', store.reload)
  useWorkspaceDeletions(store.forget)
  const lacksAnswer = useSyncExternalStore(store.subscribe, () => store.read().lacksAnswer)
  useSecondTry(lacksAnswer, store.reloadQuietly)
  return <ListsContext value={store}>{children}</ListsContext>
}

/** The lists, for drawing. A hidden page is not drawn for a change: it catches up when it is shown. */
export function useLists(): Lists {
  const store = useListsStore()
  return useSyncExternalStore(useIsScreenShown() ? store.subscribe : hearNothing, store.read)
}

export function useListsStore(): ListsStore {
  const store = use(ListsContext)
  if (!store) throw new Error('This belongs inside WorkspaceLists')
  return store
}

function hearNothing(): () => void {
  return () => {}
}
