import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { docsViewStateKey } from '../../core/screens/docsViewState.ts'
import type { DocsSidebarMode, RecentWorkInputs } from '../../core/screens/recentWork.ts'
import { useIsScreenShown } from '../../core/screens/screenContext.ts'
import { writeStoredText } from '../../core/storage.ts'
import type { Page } from './page.ts'
import { isDraft, isDraftKind, isOpened, type Open, targetOf } from './pageState.ts'
import { recentWorkOf, restoreRecentWork, viewStateOf } from './recentWork.ts'
import { showNothing, showUnasked } from './show.ts'

export interface FrameInputs extends RecentWorkInputs {
  readonly sidebarMode: DocsSidebarMode
  readonly onRequestSidebarModeChange: (mode: DocsSidebarMode) => void
  readonly onDirtyStateChange: (isDirty: boolean) => void
}

/** What the page takes from the frame and tells it. Each step sees what the one before has done. */
export function useFrameTies(page: Page, open: Open, isUnsaved: boolean, frame: FrameInputs): void {
  useSidebarModeSwitch(page, frame.sidebarMode)
  useRestore(page, frame)
  useDraftsListForDraft(page, open, frame)
  useRecentWorkReport(page, open, frame)
  useDirtyReport(isUnsaved, frame.onDirtyStateChange)
  useStoredViewState(page, open, frame.sidebarMode)
}

/** What does not belong to the other list goes. The frame has asked about unsaved edits. */
function useSidebarModeSwitch(page: Page, mode: DocsSidebarMode): void {
  const modeBefore = useRef(mode)
  useLayoutEffect(() => {
    if (modeBefore.current === mode) return
    modeBefore.current = mode
    const { open } = page.read()
    if (isDraftKind(targetOf(open)?.kind) !== (mode === 'drafts')) showNothing(page)
    else if (open.kind === 'nothing' && open.categoryId !== null) {
      // A removed draft has left its category selected, which only the tree's side can show.
      void showUnasked(page, { kind: 'category', id: open.categoryId })
    }
  }, [page, mode])
}

function useRestore(page: Page, { recentRestore, recentRestoreKey }: FrameInputs): void {
  const restore = useEffectEvent(() => recentRestore && restoreRecentWork(page, recentRestore))
  useLayoutEffect(() => {
    if (recentRestoreKey !== 0) void restore()
  }, [recentRestoreKey])
}

/** The request also opens the menu, so a page that the user has left keeps it until the return. */
function useDraftsListForDraft(page: Page, open: Open, frame: FrameInputs): void {
  const { sidebarMode, onRequestSidebarModeChange } = frame
  const isDue = useIsScreenShown() && isDraft(open) && sidebarMode !== 'drafts'
  useLayoutEffect(() => {
    if (isDue && isDraft(page.read().open)) onRequestSidebarModeChange('drafts')
  }, [page, isDue, onRequestSidebarModeChange])
}

function useRecentWorkReport(page: Page, open: Open, frame: FrameInputs): void {
  const isShown = useIsScreenShown()
  const report = isShown && isOpened(open) ? recentWorkOf(open, frame.sidebarMode) : null
  const reportText = JSON.stringify(report)
  const send = useEffectEvent(() => {
    if (report && isOpened(page.read().open)) frame.onRecentWorkChange(report)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: an equal report is not sent again
  useEffect(() => send(), [reportText])
}

/** Also while the page is hidden: the frame asks about all pages, and so does the window. */
function useDirtyReport(isUnsaved: boolean, onDirtyStateChange: (isDirty: boolean) => void): void {
  useLayoutEffect(() => {
    if (!isUnsaved) return
    onDirtyStateChange(true)
    const hold = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => {
      window.removeEventListener('beforeunload', hold)
      onDirtyStateChange(false)
    }
  }, [isUnsaved, onDirtyStateChange])
}

function useStoredViewState(page: Page, open: Open, mode: DocsSidebarMode): void {
  const key = docsViewStateKey(page.workspace.id, mode)
  const isSettled = open.kind !== 'loading' && (mode === 'drafts' || !isDraft(open))
  const text = isSettled ? JSON.stringify(viewStateOf(open)) : null
  useEffect(() => {
    if (text !== null) writeStoredText(key, text)
  }, [key, text])
}
