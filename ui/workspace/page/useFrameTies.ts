import { useEffect, useLayoutEffect, useState } from 'react'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { docsViewStateKey } from '../../core/screens/docsViewState.ts'
import type { DocsSidebarMode, RecentWorkReport } from '../../core/screens/recentWork.ts'
import { useIsScreenShown } from '../../core/screens/screenContext.ts'
import { useReopening } from '../../core/screens/useReopening.ts'
import { writeStoredText } from '../../core/storage.ts'
import type { Page } from './page.ts'
import { isDraft, isDraftKind, isOpened, type Open, targetOf } from './pageState.ts'
import { recentWorkOf, restoreRecentWork, viewStateOf } from './recentWork.ts'
import { forgetStored } from './refresh.ts'
import { showNothing, showUnasked } from './show.ts'
import { endVersionMemo } from './unsaved.ts'

export interface FrameInputs {
  readonly sidebarMode: DocsSidebarMode
  /** What is open was deleted while its text is still here. */
  readonly isDeleted: boolean
  readonly onRequestSidebarModeChange: (mode: DocsSidebarMode) => void
  readonly onUnsavedChange: (isUnsaved: boolean) => void
}

/**
 * What the page takes from the frame and tells it. Each step sees what the one before has done.
 * Gives how often the frame has reopened something.
 */
export function useFrameTies(
  page: Page,
  open: Open,
  isUnsaved: boolean,
  frame: FrameInputs,
): number {
  const { sidebarMode, isDeleted } = frame
  const isSettled = useSidebarModeSwitch(page, sidebarMode)
  const [reopenings, setReopenings] = useState(0)
  useReopening(isSettled ? shownOf(open, sidebarMode) : undefined, (restore) => {
    setReopenings((count) => count + 1)
    void restoreRecentWork(page, restore)
    return true
  })
  useDraftsListForDraft(page, open, frame)
  useLayoutEffect(() => {
    if (isDeleted) forgetStored(page)
  }, [page, isDeleted])
  useUnsavedReport(isUnsaved, frame.onUnsavedChange)
  useEffect(() => () => endVersionMemo(page.read().open), [page.read])
  useStoredViewState(page, open, sidebarMode)
  return reopenings
}

function shownOf(open: Open, sidebarMode: DocsSidebarMode): RecentWorkReport | null | undefined {
  if (open.kind === 'loading') return undefined
  return isOpened(open) ? recentWorkOf(open, sidebarMode) : null
}

/** What does not belong to the other list goes. The frame has asked about unsaved edits. */
function useSidebarModeSwitch(page: Page, mode: DocsSidebarMode): boolean {
  const [settledMode, setSettledMode] = useState(mode)
  useLayoutEffect(() => {
    if (settledMode === mode) return
    setSettledMode(mode)
    const { open } = page.read()
    if (isDraftKind(targetOf(open)?.kind) !== (mode === 'drafts')) showNothing(page)
    else if (open.kind === 'nothing' && open.categoryId !== null) {
      // A removed draft has left its category selected, which only the tree's side can show.
      void showUnasked(page, { kind: 'category', id: open.categoryId })
    }
  }, [page, mode, settledMode])
  return settledMode === mode
}

/** The request also opens the menu, so a page that the user has left keeps it until the return. */
function useDraftsListForDraft(page: Page, open: Open, frame: FrameInputs): void {
  const { sidebarMode, onRequestSidebarModeChange } = frame
  const isDue = useIsScreenShown() && isDraft(open) && sidebarMode !== 'drafts'
  useLayoutEffect(() => {
    if (isDue && isDraft(page.read().open)) onRequestSidebarModeChange('drafts')
  }, [page, isDue, onRequestSidebarModeChange])
}

/** Also while the page is hidden: the frame asks about all pages, and so does the window. */
function useUnsavedReport(
  isUnsaved: boolean,
  onUnsavedChange: FrameInputs['onUnsavedChange'],
): void {
  useUnsaved(isUnsaved, 'workspace')
  useLayoutEffect(() => {
    if (!isUnsaved) return
    onUnsavedChange(true)
    return () => onUnsavedChange(false)
  }, [isUnsaved, onUnsavedChange])
}

function useStoredViewState(page: Page, open: Open, mode: DocsSidebarMode): void {
  const key = docsViewStateKey(page.workspace.id, mode)
  const isSettled = open.kind !== 'loading' && (mode === 'drafts' || !isDraft(open))
  const text = isSettled ? JSON.stringify(viewStateOf(open)) : null
  useEffect(() => {
    if (text !== null) writeStoredText(key, text)
  }, [key, text])
}
