import { useEffect, useMemo } from 'react'
import { useWorkspaceDeletions, useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { useIsScreenShown, useScreenContext } from '../../core/screens/screenContext.ts'
import { useReadableState } from '../../core/state/useReadableState.ts'
import { useListsStore } from '../lists/WorkspaceLists.tsx'
import { markStale, type Page } from './page.ts'
import { EMPTY_PAGE, type PageState } from './pageState.ts'
import { isRefreshDue, noteDeletion, refresh } from './refresh.ts'

/** The state of one documents page, whose open thing follows what happens in the workspace. */
export function usePage(openEndpointTest: Page['openEndpointTest']): [Page, PageState] {
  const { workspace } = useScreenContext()
  const lists = useListsStore()
  const { value: state, read, update } = useReadableState(EMPTY_PAGE)
  const page = useMemo(
    () => ({ workspace, lists, read, update, openEndpointTest }),
    [workspace, lists, read, update, openEndpointTest],
  )

  useWorkspaceNews('workflow', () => markStale(page))
  useWorkspaceDeletions((deletion) => noteDeletion(page, deletion))
  const isShown = useIsScreenShown()
  useEffect(() => {
    if (isShown && isRefreshDue(state)) void refresh(page)
  }, [isShown, state, page])
  return [page, state]
}
