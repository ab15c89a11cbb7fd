/*
 * Runs the recent-work hook together with the real state of the documents pages and a real dialog
 * host, while the menu is a plain state. The tests record or open targets, then compare the tabs,
 * the current tab, the pages and the menu. Some go on to close tabs, delete documents or switch
 * the workspace. Browser storage takes part as well, so a list can be read back after a switch.
 */
import { act, cleanup, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import type { AppMenuId } from '../../../contract/menus.ts'
import { DecisionDialogHost } from '../../core/dialogs/DecisionDialogHost.tsx'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { useUnsavedOnScreen } from '../../core/dialogs/unsavedWork.ts'
import { dispatchWorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import type { RecentWorkReport } from '../../core/screens/recentWork.ts'
import { useReadableState } from '../../core/state/useReadableState.ts'
import { aWorkspace } from '../../core/testing/records.ts'
import { changeInstance } from '../screens/docsEditors.ts'
import { NO_OWNED_DOCS_EDITORS, useDocsEditors } from '../screens/useDocsEditors.ts'
import { loadRecentWork } from './storage.ts'
import { useRecentWork } from './useRecentWork.ts'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  // The tests share user 1 and mostly workspace 1, so a list left in storage would be loaded by
  // the next one.
  localStorage.clear()
})

const published = (id: number, label = `Published ${id}`): RecentWorkReport => ({
  menu: 'shared',
  kind: 'published-document',
  label,
  targetKey: `published-document:${id}`,
  restore: { publishedDocumentId: id },
})

/**
 * The pages are owned by `1:<workspace id>` and the hook gets the same workspace, so a rerender
 * with another one switches both together.
 */
const start = (workspace = aWorkspace(1)) =>
  renderHook(
    (props: { workspace: typeof workspace }) => {
      const [activeMenu, showMenu] = useState<AppMenuId>('dashboard')
      const docs = useDocsEditors(
        useReadableState(NO_OWNED_DOCS_EDITORS),
        `1:${props.workspace.id}`,
      )
      const work = useRecentWork({ userId: 1, activeMenu, docs, showMenu, ...props })
      return { activeMenu, docs, work }
    },
    {
      initialProps: { workspace },
      // The children and the dialog host form an array, which is why the host carries a key.
      wrapper: ({ children }) => [children, <DecisionDialogHost key="" />],
    },
  )

type Result = ReturnType<typeof start>['result']
const labels = ({ current }: Result) => current.work.items.map(({ label }) => label)
const itemOf = ({ current }: Result, label: string) => {
  const item = current.work.items.find((one) => one.label === label)
  if (!item) throw new Error(`No item "${label}" in ${current.work.items.map((one) => one.label)}`)
  return item
}
/**
 * Each document is opened in its own act, so the next round reads the hook's result after the
 * previous one has settled.
 */
const openDocuments = async (result: Result, ...ids: readonly number[]) => {
  for (const id of ids) {
    await act(() => result.current.work.openDocument({ id, title: `Document ${id}` }))
  }
}

it('keeps the order and takes the new title when a target is only reopened', async () => {
  // Only Date is faked, so promises still run. One millisecond between the records gives each its
  // own time, which makes the order 3, 2, 1 certain.
  vi.useFakeTimers({ toFake: ['Date'] })
  const { result } = start()
  for (const id of [1, 2, 3]) {
    vi.advanceTimersByTime(1)
    act(() => result.current.work.record(published(id)))
  }
  await act(() => result.current.work.open(itemOf(result, 'Published 1')))
  expect(result.current.work.restoreFor('shared')?.restore).toEqual({ publishedDocumentId: 1 })
  // This report matches the pending target, so it renames the item in place and confirms the
  // restore instead of moving the item to the front.
  act(() => result.current.work.record(published(1, 'Renamed')))
  expect(labels(result)).toEqual(['Published 3', 'Published 2', 'Renamed'])

  // The user goes on to another one: nothing is to be restored any more.
  act(() => result.current.work.record(published(2)))
  // The restore was confirmed by the renamed report, so a report of another target ends it.
  expect(result.current.work.restoreFor('shared')).toBeNull()
  expect(result.current.work.activeItem?.label).toBe('Published 2')
})

it('opens the right neighbour of a closed tab, then the left one, then the dashboard', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const { result } = start()
  for (const id of [1, 2, 3]) {
    vi.advanceTimersByTime(1)
    await openDocuments(result, id)
  }
  // The tabs stand as 3, 2, 1. Closing 2 opens its right neighbour 1; closing 1, now the last,
  // opens 3 on its left; closing 3 leaves none.
  await act(() => result.current.work.open(itemOf(result, 'Document 2')))
  const closed: (string | undefined)[] = []
  while (result.current.work.activeItem) {
    const item = result.current.work.activeItem
    closed.push(item.label)
    await act(() => result.current.work.close(item))
  }
  expect(closed).toEqual(['Document 2', 'Document 1', 'Document 3'])
  expect(result.current.activeMenu).toBe('dashboard')
  expect(result.current.docs.value.instances).toEqual([])
})

it.each([
  ['the dashboard', [], 'dashboard'],
  ['another screen', [1], 'docs'],
])('asks once before a closed tab drops unsaved changes for %s', async (_, documentIds, menu) => {
  const { result } = start()
  await openDocuments(result, ...documentIds)
  await act(() => result.current.work.openPublishedDocument(1, 'Unsaved'))
  // Set only once the tab is open, as opening it from another menu with unsaved changes on screen
  // would already bring up the question.
  renderHook(() => useUnsavedOnScreen(true))
  const closeAndAnswer = (isAgreed: boolean) =>
    act(async () => {
      // The promise is awaited after the answer, since close itself waits for that answer.
      const closing = result.current.work.close(itemOf(result, 'Unsaved'))
      resolveDecision(getCurrentDecision()?.id ?? 0, isAgreed)
      await closing
    })

  await closeAndAnswer(false)
  // A refusal leaves both the menu and the tab as they were.
  expect([result.current.activeMenu, labels(result).includes('Unsaved')]).toEqual(['shared', true])
  await closeAndAnswer(true)
  expect([result.current.activeMenu, labels(result).includes('Unsaved')]).toEqual([menu, false])
})

it('drops what a colleague deleted, and shows what is left', async () => {
  const { result } = start()
  await openDocuments(result, 1, 2)
  act(() =>
    dispatchWorkspaceResourcesDeleted({
      workspaceId: 1,
      deletedCategoryIds: [],
      deletedDocumentIds: [2],
    }),
  )
  expect(labels(result)).toEqual(['Document 1'])
  expect(result.current.work.activeItem?.label).toBe('Document 1')
  // The page of document 2 goes with its tab, and storage is checked too because the shortened
  // list has to outlive the session.
  expect(result.current.docs.value.instances).toHaveLength(1)
  expect(loadRecentWork(1, 1).map(({ label }) => label)).toEqual(['Document 1'])
})

it('leaves a page with unsaved changes in front of the user when its document is deleted', async () => {
  const { result } = start()
  await openDocuments(result, 1, 2)
  const pageId = result.current.docs.value.activeId ?? ''
  // The page has unsaved changes but never reported through recordFromDocsPage, so no item is
  // known for it: its tab goes, the page stays.
  act(() => result.current.docs.update((pages) => changeInstance(pages, pageId, { isDirty: true })))
  act(() =>
    dispatchWorkspaceResourcesDeleted({
      workspaceId: 1,
      deletedCategoryIds: [],
      deletedDocumentIds: [2],
    }),
  )
  expect(labels(result)).toEqual(['Document 1'])
  expect(result.current.docs.value.activeId).toBe(pageId)
  expect(result.current.activeMenu).toBe('docs')
})

// Each case takes away a different support of the tab: its place among the five, its target, or
// the certainty of which page belongs to it.
it.each([
  ['five newer ones follow', (result: Result) => openDocuments(result, 3, 4, 5, 6, 7)],
  [
    'a colleague deletes the document',
    async (result: Result) => {
      await openDocuments(result, 3)
      const deletion = { workspaceId: 1, deletedCategoryIds: [], deletedDocumentIds: [2] }
      act(() => dispatchWorkspaceResourcesDeleted(deletion))
    },
  ],
  ['an older page shows the same document', (result: Result) => openDocuments(result, 3)],
])('a tab leads back to unsaved changes when %s', async (_, goOn) => {
  const { result } = start()
  await openDocuments(result, 2, 1)
  const pageId = result.current.docs.value.activeId ?? ''
  // The page opened for document 1 now shows document 2, so two pages can be bound to the same
  // target and only this one has unsaved changes.
  act(() => result.current.work.recordFromDocsPage(pageId, itemOf(result, 'Document 2')))
  act(() => result.current.docs.update((pages) => changeInstance(pages, pageId, { isDirty: true })))
  await goOn(result)

  await act(() => result.current.work.open(itemOf(result, 'Document 2')))
  expect(result.current.docs.value.activeId).toBe(pageId)
  // Once saved, the page no longer holds its tab. The tab remains because opening it has put the
  // item back into the list.
  act(() =>
    result.current.docs.update((pages) => changeInstance(pages, pageId, { isDirty: false })),
  )
  expect(result.current.work.activeItem?.label).toBe('Document 2')
})

it('belongs to its workspace, whatever arrives late', async () => {
  const { result, rerender } = start()
  await openDocuments(result, 1)
  // This callback still belongs to workspace 1 when it is called after the switch. Its report may
  // reach neither the list on screen nor the stored one.
  const recordBefore = result.current.work.record
  rerender({ workspace: aWorkspace(2) })
  expect(labels(result)).toEqual([])
  act(() => recordBefore(published(9)))
  expect(labels(result)).toEqual([])
  rerender({ workspace: aWorkspace(1) })
  expect(labels(result)).toEqual(['Document 1'])
  // The tabs come back from storage, the pages do not.
  expect(result.current.docs.value.instances).toEqual([])
})

it('says so when the menu of an item is closed to the user by now', async () => {
  const { result, rerender } = start()
  // Recording alone shows no menu, so the dashboard stays in front and the last check can tell
  // that open has not moved either.
  act(() =>
    result.current.work.record({ ...published(1), menu: 'review-center', kind: 'review-draft' }),
  )
  rerender({
    workspace: aWorkspace(1, { currentUserRole: 'VIEWER', canAccessReviewCenter: false }),
  })
  const item = itemOf(result, 'Published 1')
  expect(item.unavailable).toBe(true)
  // Not awaited, because open waits for the alert that is checked next.
  act(() => void result.current.work.open(item))
  expect(document.body.textContent).toContain('이 최근 작업에 더 이상 접근할 수 없습니다.')
  expect(result.current.activeMenu).toBe('dashboard')
})
