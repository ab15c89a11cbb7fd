/*
 * Runs the real shell hook and ScreenHost over a stubbed backend and checks which screens stay
 * mounted, what state they keep, when they reload, and when unsaved text is asked about. The
 * rendered window puts the current shell into a module variable, through which tests navigate and
 * read the state of the last render. Backend answers, signed-in user and read cache are set anew
 * before each test, because they live outside the React tree. Small screens stand in for real
 * ones, either as replaced entries of the menu table or through a spy on the documents page.
 */
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useEffect, useState } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { AppMenuId } from '../../../contract/menus.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import {
  dispatchWorkspaceDocumentsUpdated,
  dispatchWorkspaceResourcesDeleted,
} from '../../core/events/workspaceEvents.ts'
import { tellWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { announceScreen, type Screen } from '../../core/screens/announceScreen.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { useReopening } from '../../core/screens/useReopening.ts'
import { changeCurrentUser } from '../../core/session/currentUser.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { refusal, type StubbedBackend, stubBackend } from '../../core/testing/stubBackend.ts'
import { aDocumentDetail } from '../../model/testing/details.ts'
import * as docsPage from '../../workspace/DocsWorkspacePage.tsx'
import { CONTENT_ID } from '../frame/focusRegion.ts'
import { TakenAwayNotice } from '../places/TakenAwayNotice.tsx'
import { type Shell, useShell } from '../useShell.ts'
import { ScreenHost } from './ScreenHost.tsx'
import { SCREENS, type ScreensByMenu } from './screens.ts'

/**
 * The same key seeds the answer and later counts its reads, so both uses must match exactly.
 */
const DOCUMENTS = 'GET /api/workspaces/1/documents'
/**
 * Ids start at 1, not 0: a count of 2 gives documents 1 and 2.
 */
const someDocuments = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: index + 1,
    title: `Document ${index + 1}`,
    categoryId: null,
  }))

let backend: StubbedBackend
/**
 * Overwritten at each render of Window, so read it afresh after an act; a copy taken earlier shows
 * old state.
 */
let shell: Shell

beforeEach(() => {
  localStorage.clear()
  backend = stubBackend({
    'GET /api/auth/me': aUser(),
    'GET /api/workspaces': [aWorkspace(1), aWorkspace(2)],
    'GET /api/workspaces/1/categories': [],
    'GET /api/workspaces/1/drafts': [],
    'GET /api/workspaces/1/category-drafts': [],
    [DOCUMENTS]: someDocuments(2),
  })
  changeCurrentUser(aUser())
  // A read cached during an earlier test could otherwise answer in place of this test's stub.
  invalidateApiReadCache()
})
afterEach(() => {
  // Unmounts first, while the stubs are still there for whatever runs on unmounting.
  cleanup()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * Needs the real content id on its main element, because the focus test expects the focus to land
 * there.
 */
function Window({ screens }: { readonly screens: ScreensByMenu }) {
  shell = useShell()
  return (
    <main id={CONTENT_ID}>
      <TakenAwayNotice shell={shell} />
      <ScreenHost shell={shell} screens={screens} />
    </main>
  )
}

/**
 * The workspaces arrive asynchronously, so a test may only navigate once workspace 1 is active.
 */
async function start(others: Partial<ScreensByMenu> = {}) {
  render(<Window screens={{ ...SCREENS, ...others }} />)
  await waitFor(() => expect(shell.workspaces.activeWorkspace?.id).toBe(1))
}
/**
 * Callers await this until the navigation has settled. Where a question holds the navigation up,
 * tests call navigate with void instead, since waiting would block the answer.
 */
const go = (menu: AppMenuId) => act(() => shell.navigate(menu))

/**
 * Both mocks are shared between tests, so they are cleared just before the calls that count.
 */
const reload = vi.fn()
const drawn = vi.fn()

/**
 * A probe: its label shows the workspace of the context, its text shows whether the state
 * survived, and its effect reports a fixed count.
 */
function Notes({ seedKey, onCount }: { seedKey: number; onCount: (count: number) => void }) {
  const { workspace } = useScreenContext()
  const [text, setText] = useState('')
  useWorkspaceNews('workflow', reload)
  useEffect(() => onCount(7), [onCount])
  // Called while rendering rather than in an effect, so it records each draw together with the key
  // it was given.
  drawn(seedKey)
  return (
    <input aria-label={workspace.name} value={text} onChange={(e) => setText(e.target.value)} />
  )
}

describe('a screen that is only announced', () => {
  async function openNotes(identityKey: Screen['identityKey'], whileHidden: Screen['whileHidden']) {
    const load = vi.fn(async () => Notes)
    await start({
      'review-center': announceScreen({
        load,
        identityKey,
        whileHidden,
        // Gives a new onCount at each call, and Notes has it as an effect dependency; ScreenPlace
        // passes the result through useSteadyInputs first.
        inputs: (frame) => ({
          seedKey: frame.endpointTest.key,
          onCount: (count) => frame.badges.reportWaitingReviews(count),
        }),
      }),
    })
    // Announcing must not load: the code is fetched only once the menu is opened.
    expect(load).not.toHaveBeenCalled()
    await go('review-center')
    fireEvent.change(await screen.findByLabelText('Workspace 1'), { target: { value: 'typed' } })
    // Leaves out whatever happened while mounting, so that tests count only later reloads.
    reload.mockClear()
  }
  const textOf = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value

  it('gets its inputs, and the news of its kind and workspace', async () => {
    await openNotes('owner', 'unmounted')
    // The 7 comes from the effect in Notes, by way of onCount and the frame's badges, into the
    // shell.
    expect(shell.live.badges.reviews.value).toBe(7)
    tellWorkspaceNews(1, 'shares')
    tellWorkspaceNews(2, 'workflow')
    dispatchWorkspaceDocumentsUpdated(2)
    // None of the three fits: the first is of another kind, the other two are for workspace 2.
    expect(reload).not.toHaveBeenCalled()
    await act(async () => {
      tellWorkspaceNews(1, 'workflow')
      dispatchWorkspaceDocumentsUpdated(1)
    })
    // One call for the workflow news and one for the updated documents, which count as news of
    // that kind too.
    expect(reload).toHaveBeenCalledTimes(2)
  })

  // With 'owner' the React key includes the workspace id, so going from 1 to 2 mounts the screen
  // anew and empties the text. With 'none' the key is the menu alone, and 'resting' text lasts
  // through both changes. An 'unmounted' screen has lost its text already at the change of menu.
  it.each([
    { identityKey: 'owner', whileHidden: 'resting', afterMenu: 'typed', afterWorkspace: '' },
    { identityKey: 'none', whileHidden: 'resting', afterMenu: 'typed', afterWorkspace: 'typed' },
    { identityKey: 'none', whileHidden: 'unmounted', afterMenu: '', afterWorkspace: '' },
  ] as const)('keeps its state as $identityKey and $whileHidden say', async (row) => {
    await openNotes(row.identityKey, row.whileHidden)
    await go('dashboard')
    await go('review-center')
    expect(textOf('Workspace 1')).toBe(row.afterMenu)
    await act(() => shell.selectWorkspace(2))
    expect(textOf('Workspace 2')).toBe(row.afterWorkspace)
  })

  it('leaves the focus to the next one when what had it goes', async () => {
    await openNotes('owner', 'unmounted')
    screen.getByLabelText('Workspace 1').focus()
    await go('dashboard')
    // The focused input was removed with its screen, so the focus must move to the main area and
    // not get lost.
    expect(document.activeElement).toBe(screen.getByRole('main'))
  })

  it.each([
    { what: 'nothing', times: 0, happen: () => {} },
    { what: 'news', times: 1, happen: () => tellWorkspaceNews(1, 'workflow') },
    { what: 'a change in this window', times: 1, happen: () => invalidateApiReadCache() },
  ])('reloads $times times when shown after $what', async ({ times, happen }) => {
    await openNotes('owner', 'resting')
    await go('dashboard')
    // Three rounds while hidden must add up to a single reload, not three.
    for (let round = 0; round < 3; round += 1) happen()
    expect(reload).not.toHaveBeenCalled()
    // The second visit has nothing new to fetch, so the count must not grow with it.
    for (const menu of ['review-center', 'dashboard', 'review-center'] as const) await go(menu)
    expect(reload).toHaveBeenCalledTimes(times)
  })

  it('rests while hidden, and then takes the inputs that changed', async () => {
    await openNotes('owner', 'resting')
    await go('dashboard')
    drawn.mockClear()
    await act(() => shell.sendToEndpointTest({} as EndpointTestSeed))
    // The backend answers with an equal workspace, so only a new object identity shows that the
    // reload has arrived.
    const before = shell.workspaces.activeWorkspace
    act(() => shell.workspaces.reload())
    await waitFor(() => expect(shell.workspaces.activeWorkspace).not.toBe(before))
    expect(drawn).not.toHaveBeenCalled()
    await go('review-center')
    // The key changed while the screen was hidden; the first draw after coming back must already
    // have the new one.
    expect(drawn).toHaveBeenLastCalledWith(shell.endpointTest.key)
  })

  it('can be tried again when it could not be loaded', async () => {
    const failure = new TypeError('Failed to fetch dynamically imported module')
    // Only the first call fails. The retry button must call load again, and then gets the
    // component.
    const load = vi.fn(async () => () => <p>There</p>).mockRejectedValueOnce(failure)
    await start({ shared: { ...SCREENS.shared, load } })
    await go('shared')
    fireEvent.click(await screen.findByText('다시 시도'))
    await screen.findByText('There')
  })
})

/**
 * A role without drafts and review center, used to take open menus away.
 */
const viewer = (id: number) =>
  aWorkspace(id, {
    currentUserRole: 'VIEWER',
    canAccessDrafts: false,
    canAccessReviewCenter: false,
  })

/**
 * Counts as unsaved only while there is text, so emptying the field releases the screen.
 */
function Reason() {
  const [text, setText] = useState('')
  useUnsaved(text !== '', 'screen')
  return <input aria-label="Reason" value={text} onChange={(e) => setText(e.target.value)} />
}

describe('half-typed text of a screen', () => {
  // Gives null when the screen is gone, where a getBy query would throw.
  const reason = () => screen.queryByLabelText<HTMLInputElement>('Reason')
  const type = (value: string) =>
    fireEvent.change(screen.getByLabelText('Reason'), { target: { value } })

  // The load of 'shared' never settles, which keeps the next screen awaited for as long as a test
  // needs.
  beforeEach(async () => {
    await start({
      'review-center': announceScreen({
        load: async () => Reason,
        identityKey: 'owner',
        whileHidden: 'unmounted',
        inputs: () => ({}),
      }),
      shared: { ...SCREENS.shared, load: () => new Promise(() => {}) },
    })
    await go('review-center')
    await screen.findByLabelText('Reason')
    type('typed')
  })

  it('stays under a notice when the role loses the menu, and then lets it go without a word', async () => {
    backend.answers['GET /api/workspaces'] = [viewer(1)]
    await act(() => shell.workspaces.recheck())
    // ScreenHost keeps the open menu there even when the role has lost it, so the text can still
    // be copied.
    expect(reason()?.value).toBe('typed')
    expect(screen.getByText(/복사해 두세요/)).toBeTruthy()
    type('')
    // With the field empty nothing holds the screen any more: it goes, the dashboard opens, and no
    // question is asked.
    expect([reason(), shell.activeMenu, getCurrentDecision()]).toEqual([null, 'dashboard', null])
  })

  it('is given up once, also while the next screen is still awaited', async () => {
    act(() => void shell.navigate('shared'))
    // Confirms the question that holds the navigation. The 0 only stands in when no question is
    // open.
    await act(async () => resolveDecision(getCurrentDecision()?.id ?? 0, true))
    // The menu has changed already, but the old screen stays in sight until the next one has
    // loaded.
    expect([shell.activeMenu, reason()?.value]).toEqual(['shared', 'typed'])
    await act(async () => void shell.navigate('settings'))
    // The text was given up at the first question, so leaving again must not raise a second one.
    expect([shell.activeMenu, getCurrentDecision()]).toEqual(['settings', null])
  })

  it('outlives the session, but not signing out', async () => {
    act(() => changeCurrentUser(null))
    // The session's user and the shell's user differ here: ScreenHost draws by shell.user, which
    // stays until signing out.
    expect([shell.session.currentUser, reason()?.value]).toEqual([null, 'typed'])
    act(() => changeCurrentUser(aUser()))
    expect(reason()?.value).toBe('typed')

    act(() => void shell.signOut())
    await act(async () => resolveDecision(getCurrentDecision()?.id ?? 0, true))
    await waitFor(() => expect([shell.user, reason()]).toEqual([null, null]))
  })
})

const unsavedEffect = vi.fn()

/**
 * Its effect depends on the callback alone, so a second run would mean a new callback or a new
 * mount. The fixed heading is what openPages(1) waits for.
 */
function ReportingPage({ onUnsavedChange }: docsPage.DocsWorkspacePageProps) {
  useEffect(() => {
    unsavedEffect()
    onUnsavedChange(true)
  }, [onUnsavedChange])
  const target = { kind: 'document', label: 'One', targetKey: 'document:1' } as const
  useReopening({ ...target, menu: 'docs' }, () => true)
  return <h1>Document 1</h1>
}

describe('the documents pages', () => {
  // Opens the documents one after another and waits for each heading, so every page has been drawn
  // and the last one is on top.
  async function openPages(count: number) {
    await start()
    for (let id = 1; id <= count; id += 1) {
      backend.answers[`GET /api/documents/${id}`] = aDocumentDetail(id)
      backend.answers[`GET /api/documents/${id}/impact`] = {}
      await act(() => shell.places.openDocument({ id, title: `Document ${id}` }))
      await waitFor(() => screen.getByRole('heading', { name: `Document ${id}` }))
    }
  }

  it('are not drawn by a change of the menu, but for the one that it hides', async () => {
    await openPages(5)
    // Spied on only after the pages are open, so their first draws are not counted.
    const page = vi.spyOn(docsPage, 'DocsWorkspacePage')
    page.mockClear()
    for (const menu of ['dashboard', 'settings', 'shared'] as const) await go(menu)
    // Only the step to the dashboard hides a page; the next two changes of menu must draw none of
    // the five.
    expect(page.mock.calls.length).toBeLessThanOrEqual(1)
  })

  it('may report from effects that name all they use', async () => {
    vi.spyOn(docsPage, 'DocsWorkspacePage').mockImplementation(ReportingPage)
    await openPages(1)
    await waitFor(() => expect(shell.places.pages).toMatchObject([{ isUnsaved: true }]))
    await go('dashboard')
    await go('docs')
    expect(unsavedEffect).toHaveBeenCalledOnce()
  })

  it('are given up for another workspace without news of lost rights', async () => {
    // Workspace 2 does not allow drafts, the menu that is open when the workspace changes.
    backend.answers['GET /api/workspaces'] = [aWorkspace(1), viewer(2)]
    vi.spyOn(docsPage, 'DocsWorkspacePage').mockImplementation(ReportingPage)
    await start()
    await go('drafts')
    await waitFor(() => expect(shell.places.pages).toMatchObject([{ isUnsaved: true }]))
    act(() => void shell.selectWorkspace(2))
    await act(async () => resolveDecision(getCurrentDecision()?.id ?? 0, true))
    expect(shell.workspaces.activeWorkspace?.id).toBe(2)
    // The one confirmed question must be the last: no message about lost rights follows, and the
    // dashboard opens.
    expect([getCurrentDecision()?.message, shell.activeMenu]).toEqual([undefined, 'dashboard'])
  })

  it('lose what was deleted at once, also while hidden', async () => {
    await openPages(2)
    await go('dashboard')
    // Taken before the deletion, to show that the page goes without another read of the list.
    const reads = backend.countOf(DOCUMENTS)
    const deletion = { workspaceId: 1, deletedCategoryIds: [], deletedDocumentIds: [2] }
    await act(async () => dispatchWorkspaceResourcesDeleted(deletion))
    expect(shell.places.pages).toHaveLength(1)
    expect(backend.countOf(DOCUMENTS)).toBe(reads)
  })

  it('go with their tab when news lead to a document that is no longer there', async () => {
    await openPages(2)
    // Document 1 is the hidden page, since document 2 was opened last.
    backend.answers['GET /api/documents/1'] = refusal(404)
    backend.answers['GET /api/documents/1/impact'] = refusal(404)
    // Makes the news lead to a fresh read, which meets the 404, instead of a cached document.
    invalidateApiReadCache()
    act(() => tellWorkspaceNews(1, 'workflow'))
    await waitFor(() => expect(shell.places.tabs).toMatchObject([{ label: 'Document 2' }]))
    expect(shell.places.pages).toHaveLength(1)
  })
})
