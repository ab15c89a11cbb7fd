import { act, cleanup, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it } from 'vitest'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { deleteOwn } from '../../core/events/ownDeletions.ts'
import { dispatchWorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import type { Place } from '../../core/screens/place.tsx'
import type { RecentWorkReport } from '../../core/screens/recentWork.ts'
import { useReadableState } from '../../core/state/useReadableState.ts'
import { aWorkspace } from '../../core/testing/records.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import { loadRecentWork } from '../recentWork/storage.ts'
import { NO_OWNED_PLACES, usePlaces } from './usePlaces.ts'

afterEach(() => {
  cleanup()
  while (getCurrentDecision()) answer(false)
  localStorage.clear()
})

function start(first = aWorkspace(1)) {
  const { result, rerender } = renderHook(
    (workspace: Workspace) => {
      const [menu, showMenu] = useState<AppMenuId>('dashboard')
      const state = useReadableState(NO_OWNED_PLACES)
      const { pages, topPage } = state.value.value
      const isHeld =
        menu === 'drafts' && pages.some(({ id, isUnsaved }) => id === topPage && isUnsaved)
      // As `applyMenuRules` has it.
      const activeMenu = isMenuVisible(menu, workspace) || isHeld ? menu : 'dashboard'
      const places = usePlaces({ state, userId: 1, workspace, activeMenu, showMenu })
      return { activeMenu, places }
    },
    { initialProps: first },
  )
  const places = () => result.current.places
  const show = (place: Place, report: RecentWorkReport) =>
    act(() => places().offer.onShown(place, report))
  return {
    enter: rerender,
    places,
    tabs: () => places().tabs.map(({ label }) => label),
    seen: () => [result.current.activeMenu, places().shown?.label],
    tab: (label: string) => {
      const tab = places().tabs.find((one) => one.label === label)
      if (!tab) throw new Error(`No tab "${label}"`)
      return tab
    },
    open: async (...ids: readonly number[]) => {
      for (const id of ids) {
        await act(async () => void places().openDocument({ id, title: `Document ${id}` }))
      }
    },
    show,
    /** As the page that is open. */
    showDraft: (id: number) =>
      show(places().topPage ?? 'docs', {
        menu: 'drafts',
        kind: 'document-draft',
        label: `Draft ${id}`,
        targetKey: `document-draft:${id}`,
        restore: { sidebarMode: 'drafts', documentDraftId: id },
        sourceDocumentId: id,
      }),
    type: (isUnsaved = true) =>
      act(() => places().changeUnsaved(places().topPage ?? 'page:0', isUnsaved)),
  }
}

const answer = (isAgreed: boolean) => resolveDecision(getCurrentDecision()?.id ?? 0, isAgreed)
const told = () => getCurrentDecision()?.message ?? null
const deleteDocument = (id: number) =>
  act(() =>
    dispatchWorkspaceResourcesDeleted({
      workspaceId: 1,
      deletedCategoryIds: [],
      deletedDocumentIds: [id],
    }),
  )

it('changes nothing before the user has agreed to what goes', async () => {
  const { open, tabs, seen, places } = start()
  await open(1)
  await act(() => places().navigate('settings'))
  renderHook(() => useUnsaved(true, 'screen'))
  for (const [isAgreed, expected] of [
    [false, ['settings', undefined, 'Document 1']],
    [true, ['docs', 'Document 2', 'Document 2', 'Document 1']],
  ] as const) {
    await open(2)
    await act(async () => answer(isAgreed))
    expect([...seen(), ...tabs()]).toEqual(expected)
  }
})

it("takes the user's own rejection off the tabs without a word, also when they have gone on", async () => {
  const { places, tabs, show } = start()
  const aRequest = (id: number): RecentWorkReport => ({
    menu: 'review-center',
    kind: 'review-draft',
    label: `Request ${id}`,
    targetKey: `review-document:${id}`,
  })
  await act(() => places().navigate('review-center'))
  for (const id of [1, 2, 3]) show('review-center', aRequest(id))
  for (const id of [1, 3]) {
    const targetKey = `review-document:${id}`
    await act(() =>
      deleteOwn(targetKey, async () =>
        places().offer.onLost('review-center', targetKey, 'deleted'),
      ),
    )
  }
  expect([tabs(), told()]).toEqual([['Request 2'], null])
})

it('opens a draft, and knows what is being written', async () => {
  const { places, seen, type, open } = start()
  await act(async () => void places().openDraft({ id: 5, title: 'Draft', sourceDocumentId: 3 }))
  expect([...seen(), places().isBeingWritten(3)]).toEqual(['drafts', 'Draft', false])
  type()
  await open(4)
  type()
  await open(5)
  expect([3, 4, 5].map((id) => places().isBeingWritten(id))).toEqual([true, true, false])
})

it('goes to the page with typed text instead of a second one, unless the user has left', async () => {
  const { open, places, seen, type } = start()
  await open(1)
  type()
  await open(2)
  const { topPage } = places()
  const returnTo = (targetKey: string) => {
    let isThere = false
    act(() => {
      isThere = places().offer.returnToText(topPage ?? 'docs', targetKey)
    })
    return isThere
  }
  expect([returnTo('document:2'), returnTo('document:3'), ...seen()]).toEqual([
    false,
    false,
    'docs',
    'Document 2',
  ])
  await act(() => places().navigate('settings'))
  expect([returnTo('document:1'), ...seen()]).toEqual([true, 'settings', undefined])
  await act(() => places().navigate('docs'))
  expect([returnTo('document:1'), ...seen()]).toEqual([true, 'docs', 'Document 1'])
})

it('opens the right neighbour of a closed tab, then the left one, then the dashboard', async () => {
  const { open, places, seen, tab } = start()
  await open(1, 2, 3)
  await act(async () => void places().openTab(tab('Document 2')))
  const closed: (string | undefined)[] = []
  for (let label = seen()[1]; label; label = seen()[1]) {
    closed.push(label)
    const shown = tab(label)
    await act(() => places().closeTab(shown))
  }
  expect(closed).toEqual(['Document 2', 'Document 1', 'Document 3'])
  expect([...seen(), places().pages.length]).toEqual(['dashboard', undefined, 0])
})

it.each([
  ['its page', 'page'],
  ['the screen that goes with it', 'screen'],
])('asks once before a closed tab drops unsaved text of %s', async (_, where) => {
  const { open, places, tab, tabs, seen, type } = start()
  await open(1)
  if (where === 'page') type()
  else {
    await act(async () => void places().openPublishedDocument(1, 'Published'))
    renderHook(() => useUnsaved(true, 'screen'))
  }
  const [, label = ''] = seen()
  for (const isAgreed of [false, true]) {
    let closing: unknown
    act(() => {
      closing = places().closeTab(tab(label))
    })
    answer(isAgreed)
    await act(async () => void (await closing))
    expect([tabs().includes(label), told()]).toEqual([!isAgreed, null])
  }
})

it('tells of a document that was deleted under the user, and shows what is left', async () => {
  const { open, tabs, seen } = start()
  await open(1, 2, 3)
  deleteDocument(1)
  expect([told(), ...seen()]).toEqual([null, 'docs', 'Document 3'])
  deleteDocument(3)
  expect(told()).toContain('"Document 3"')
  expect([...seen(), ...tabs()]).toEqual(['docs', 'Document 2', 'Document 2'])
  expect(loadRecentWork(1, 1).map(({ label }) => label)).toEqual(['Document 2'])
})

it('ends the loss of unsaved text when its target is there again', async () => {
  const { open, places, type } = start()
  await open(1)
  type()
  for (const loss of ['refused', null] as const) {
    act(() => places().offer.onLost(places().topPage ?? 'docs', 'document:1', loss))
    expect(places().pageOnScreen?.loss).toBe(loss)
  }
})

it('names each draft that went while its user was away', async () => {
  const { open, places, showDraft, tabs } = start()
  const drafts: string[] = []
  for (const id of [1, 2, 3]) {
    showDraft(id)
    drafts.push(
      ...places()
        .tabs.filter(({ label }) => label === `Draft ${id}`)
        .map((tab) => tab.id),
    )
  }
  await open(4)
  const take = (id: string | undefined, wasAway: boolean) =>
    act(() => places().takeDeletedDrafts(id ? [id] : [], wasAway))
  take(drafts[0], false)
  expect(told()).toBeNull()
  act(() => places().takeDeletedDrafts(drafts.slice(1), true))
  expect(told()?.split('\n')).toHaveLength(2)
  expect(told()).toMatch(/"Draft \d"이 삭제되어 닫았습니다.\n.*"Draft \d"이 삭제되어/)
  expect(tabs()).toEqual(['Document 4'])
})

it('tells nothing to whoever deletes it, even if the news overtakes the answer', async () => {
  const { open, type, seen } = start()
  await open(1, 2)
  type()
  await act(() => deleteOwn('document:2', async () => deleteDocument(2)))
  expect([told(), ...seen()]).toEqual([null, 'docs', 'Document 1'])
})

it('keeps a writer whose role is lowered until the text is saved, and then says why', async () => {
  const viewer = aWorkspace(1, { currentUserRole: 'VIEWER', canAccessDrafts: false })
  const { open, places, enter, showDraft, type, seen, tabs } = start()
  await open(1, 2)
  act(() => places().changeSidebarMode(places().topPage ?? 'page:0', 'drafts'))
  showDraft(2)
  type()
  enter(viewer)
  expect([told(), ...seen()]).toEqual([null, 'drafts', 'Draft 2'])
  type(false)
  expect(told()).toMatch(/"Draft 2".*\n.*저장한 내용은 그대로/)
  expect([...seen(), ...tabs()]).toEqual(['docs', 'Document 2', 'Document 2', 'Document 1'])
})

it('keeps unsaved text of a hidden page when a lowered role closes the screen before it', async () => {
  const { places, enter, showDraft, type, seen, tabs } = start()
  await act(() => places().navigate('drafts'))
  showDraft(6)
  type()
  await act(() => places().navigate('review-center'))
  enter(
    aWorkspace(1, {
      currentUserRole: 'VIEWER',
      canAccessDrafts: false,
      canAccessReviewCenter: false,
    }),
  )
  expect([told(), ...seen(), ...tabs()]).toEqual([
    expect.stringContaining('변경 검토'),
    'drafts',
    'Draft 6',
    'Draft 6',
  ])
})

it('says so when a lowered role closes a screen, or a tab of one', async () => {
  const { places, enter, seen, tab } = start()
  await act(() => places().navigate('review-center'))
  act(() =>
    places().offer.onShown('review-center', {
      menu: 'review-center',
      kind: 'review-draft',
      label: 'Request',
      targetKey: 'review-document:1',
    }),
  )
  await act(() => places().navigate('settings'))
  act(() => places().offer.onShown('review-center', null))
  enter(aWorkspace(1, { currentUserRole: 'VIEWER', canAccessReviewCenter: false }))
  expect(told()).toContain('설정')
  expect(seen()).toEqual(['docs', undefined])
  answer(true)

  expect(tab('Request').isAvailable).toBe(false)
  await act(async () => void places().openTab(tab('Request')))
  expect([told(), ...seen()]).toEqual([
    expect.stringContaining('접근할 수 없습니다'),
    'docs',
    undefined,
  ])
})

it('belongs to its workspace, whatever arrives late', async () => {
  const { open, places, enter, tabs } = start()
  await open(1)
  const { onShown } = places().offer
  enter(aWorkspace(2))
  act(() =>
    onShown('shared', { menu: 'shared', kind: 'published-document', label: '9', targetKey: '9' }),
  )
  expect(tabs()).toEqual([])
  enter(aWorkspace(1))
  expect([tabs(), places().shown]).toEqual([['Document 1'], null])
})
