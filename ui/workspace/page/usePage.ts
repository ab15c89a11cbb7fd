import { use, useEffect, useMemo } from 'react'
import { useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { PlaceContext } from '../../core/screens/place.tsx'
import { useIsScreenShown, useScreenContext } from '../../core/screens/screenContext.ts'
import { useReadableState } from '../../core/state/useReadableState.ts'
import { useSecondTry } from '../../core/state/useSecondTry.ts'
import { useListsStore } from '../lists/WorkspaceLists.tsx'
import { markReopened, markStale, type Page } from './page.ts'
import { EMPTY_PAGE, isDraft, isOpened, type PageState } from './pageState.ts'
import { isRefreshDue, isUnread, refresh } from './refresh.ts'
import { useIsUnsaved } from './useIsUnsaved.ts'

/** The state of one documents page, whose open thing follows what happens in the workspace. */
export function usePage(
  openEndpointTest: Page['openEndpointTest'],
): [page: Page, state: PageState, isUnsaved: boolean] {
  const { workspace } = useScreenContext()
  const lists = useListsStore()
  const { value: state, read, update } = useReadableState(EMPTY_PAGE)
  const { onLost, returnToText } = use(PlaceContext)
  const page = useMemo(
    () => ({ workspace, lists, read, update, openEndpointTest, onLost, returnToText }),
    [workspace, lists, read, update, openEndpointTest, onLost, returnToText],
  )

  useWorkspaceNews('workflow', () => markStale(page))
  useSecondTry(isUnread(state), () => markStale(page))
  const { open } = state
  const isUnsaved = useIsUnsaved(open)
  // What others saved meanwhile was kept out of the form for the sake of these edits.
  const areEditsTakenBack = !isUnsaved && isOpened(open) && open.form !== open.saved
  useEffect(() => {
    if (areEditsTakenBack) markStale(page)
  }, [areEditsTakenBack, page])

  const isShown = useIsScreenShown()
  // Whoever comes back from another menu goes on with the draft, as if it had just been opened.
  useEffect(() => {
    if (isShown && isDraft(page.read().open)) markReopened(page)
  }, [isShown, page])
  useEffect(() => {
    if (isShown && isRefreshDue(state)) void refresh(page)
  }, [isShown, state, page])
  return [page, state, isUnsaved]
}
