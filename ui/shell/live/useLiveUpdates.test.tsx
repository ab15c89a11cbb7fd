/*
 * Runs the hook against a fake EventSource, a fake clock and a stubbed backend. `start` renders it
 * and collects the news of workspace 1, `send` and `signal` play the backend's end of the stream,
 * and `pass` moves the clock so that batches, retries and timeouts run. What comes out is read in
 * four places: the collected news, the mocks in `reactions`, the number of requests, and the
 * badges and feed that the hook returns. Since the clock stands still between calls of `pass`, a
 * test decides exactly which events share a batch.
 */
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import type { LiveStreamEventName, NotificationFeed } from '../../../contract/api/notifications.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import {
  WORKSPACE_DOCUMENTS_UPDATED_EVENT,
  WORKSPACE_RESOURCES_DELETED_EVENT,
} from '../../core/events/workspaceEvents.ts'
import {
  listenToWorkspaceNews,
  NEWS_KINDS,
  type NewsKind,
} from '../../core/events/workspaceNews.ts'
import { aNotification, aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, type StubbedBackend, stubBackend } from '../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { useLiveUpdates } from './useLiveUpdates.ts'

/** Stands for the backend's end of the stream. */
class StubbedStream extends EventTarget {
  /**
   * Shared by all tests. It is empty again after each of them because the unmount in `cleanup`
   * makes the hook close its stream.
   */
  static open: StubbedStream[] = []
  constructor() {
    super()
    // The hook creates its streams itself, so registering here is how a test gets hold of them.
    StubbedStream.open.push(this)
  }
  close(): void {
    // Puts a new array in place instead of changing the old one, so the loop in `send` is not
    // disturbed when a stream closes while it runs.
    StubbedStream.open = StubbedStream.open.filter((stream) => stream !== this)
  }
}

/**
 * Method and path together are the key under which the stub finds an answer and counts requests.
 */
const UNSEEN = 'GET /api/workspaces/1/shared-documents/unseen-count'
const REVIEWS = 'GET /api/workspaces/1/review-drafts'
let backend: StubbedBackend
/**
 * The getter mocked below reads this variable at each access, so assigning to it is enough to
 * change what the document reports.
 */
let visibility: DocumentVisibilityState

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('EventSource', StubbedStream)
  visibility = 'visible'
  vi.spyOn(document, 'visibilityState', 'get').mockImplementation(() => visibility)
  backend = stubBackend({
    'GET /api/notifications': { notifications: [aNotification(1)], unreadCount: 1 },
    [UNSEEN]: { count: 2 },
  })
})
// Unmounting comes first, while the fake clock and the fake EventSource are still in place, so
// that the hook ends its timers and streams in the world where it made them.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  stubDesktop(null)
})

/**
 * One set of mocks for the whole file, which is why `start` clears their calls before it renders.
 */
const reactions = {
  onNotificationsListed: vi.fn(),
  onNotificationsArrived: vi.fn(),
  onInvitationsChanged: vi.fn(),
  onTeamChanged: vi.fn(),
  onWorkspacesChanged: vi.fn(),
  onListening: vi.fn(),
  onRefused: vi.fn(),
}
const start = (activeMenu: AppMenuId = 'review-center') => {
  for (const reaction of Object.values(reactions)) reaction.mockClear()
  const props = { activeMenu, workspace: aWorkspace(1), user: aUser() }
  const news: NewsKind[] = []
  // Listening begins before the hook is rendered, so news told during the mount would be collected
  // too.
  for (const kind of NEWS_KINDS)
    onTestFinished(listenToWorkspaceNews(1, kind, () => news.push(kind)))
  // The reactions are mixed in here, so a `rerender` has to pass only menu, workspace and user.
  const hook = renderHook((given: typeof props) => useLiveUpdates({ ...given, ...reactions }), {
    initialProps: props,
  })
  return { ...hook, news }
}
/**
 * Reaches the streams open at this moment; with none open the event is lost, as it would be on a
 * broken connection. The data travels as JSON text, so the parsing is tested as well.
 */
const send = (name: LiveStreamEventName, data: object) =>
  act(async () => {
    for (const stream of StubbedStream.open) {
      stream.dispatchEvent(new MessageEvent(name, { data: JSON.stringify(data) }))
    }
  })
/**
 * Only the first open stream gets the signal, and nothing happens if there is none. `void` drops
 * the boolean of `dispatchEvent`, so the callback resolves to nothing.
 */
const signal = (name: 'open' | 'error') =>
  act(async () => void StubbedStream.open[0]?.dispatchEvent(new Event(name)))
/**
 * The async variant lets promises settle between timers, so an answer that leads to another timer
 * is handled within the same call.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
/** The stubbed backend has answered; no time has passed. */
const answered = () => pass(0)
const setVisibility = (state: DocumentVisibilityState) =>
  act(async () => {
    // Set before the event goes out, so that a listener which reads the state finds the new one.
    visibility = state
    document.dispatchEvent(new Event('visibilitychange'))
  })

it('reloads the open screen once for a burst of events, and nothing of it for another workspace', async () => {
  const { news } = start()
  const onNewsElsewhere = vi.fn()
  onTestFinished(listenToWorkspaceNews(2, 'review', onNewsElsewhere))
  // The clock does not move during these sends, so all fifty fall into one batch under the key
  // 'review' and give one piece of news. The event for workspace 2 waits under 'review:2' and is
  // told to that workspace alone.
  for (let event = 0; event < 50; event += 1) await send('review-updated', { workspaceId: 1 })
  await send('review-updated', { workspaceId: 2 })
  await pass(80)
  expect(news).toEqual(['review'])
  await send('review-updated', { workspaceId: 2 })
  await pass(80)
  expect(news).toEqual(['review'])
  // One call for each of the two batches that held an event for workspace 2.
  expect(onNewsElsewhere).toHaveBeenCalledTimes(2)
})

it('follows the menu that is open when the batch runs', async () => {
  const { news, rerender } = start('docs')
  await answered()
  // This is the count made at the start, because the review center is not the open screen.
  expect(backend.countOf(REVIEWS)).toBe(1)
  await send('review-updated', { workspaceId: 1 })
  // The menu changes after the event but before its batch. The batch must see the new menu: the
  // review center gets its news, but no second count is requested.
  rerender({ activeMenu: 'review-center', workspace: aWorkspace(1), user: aUser() })
  await pass(80)
  expect(news).toEqual(['review'])
  expect(backend.countOf(REVIEWS)).toBe(1)
})

it('tells of deletions first, and reloads the documents once', async () => {
  const { news } = start('docs')
  const events: string[] = []
  const note = ({ type }: Event) => events.push(type)
  const names = [WORKSPACE_DOCUMENTS_UPDATED_EVENT, WORKSPACE_RESOURCES_DELETED_EVENT] as const
  for (const name of names) window.addEventListener(name, note)
  // One deleted document is enough for the deletion branch, which schedules no 'workflow' news of
  // its own. The single 'workflow' expected below therefore stems from the dispatched deletion.
  await send('team-workflow-updated', {
    workspaceId: 1,
    deletedCategoryIds: [],
    deletedDocumentIds: [7],
  })
  await pass(80)
  for (const name of names) window.removeEventListener(name, note)
  // `names` lists the update before the deletion, so the reversed copy demands the deletion first.
  expect(events).toEqual([...names].reverse())
  expect(news).toEqual(['workflow'])
})

it('takes the list of a notification event, and hands it over as news', async () => {
  const { result, news } = start('received-shared')
  await answered()
  expect(result.current.feed.unreadCount).toBe(1)
  // The list from the first request goes to `onNotificationsListed` only. The one sent by the
  // event goes to `onNotificationsArrived`, and the former is not called again.
  expect(reactions.onNotificationsListed).toHaveBeenCalledExactlyOnceWith([aNotification(1)])
  const notifications = [aNotification(2), aNotification(1)]
  await send('notifications', { notifications, unreadCount: 2 })
  await pass(80)
  expect(reactions.onNotificationsArrived).toHaveBeenCalledExactlyOnceWith(notifications)
  expect(result.current.feed.notifications).toEqual(notifications)
  expect(news).toEqual(['received', 'shares'])
})

it('ends the news of a received document with its reading, but no request that waits', async () => {
  const request = aNotification(2, { type: 'PENDING_SHARE_REQUESTED' })
  backend.answers['GET /api/notifications'] = {
    notifications: [aNotification(1), request],
    unreadCount: 2,
  }
  backend.answers['POST /api/notifications/read'] = { updatedCount: 1, unreadCount: 1 }
  const { result } = start('received-shared')
  await answered()
  // Document 4 belongs to the first notification. The request stays because only the type
  // PUBLISHED_DOCUMENT_UPDATED is marked, and the count of 1 is the one the backend answered.
  await act(() => result.current.feed.markReceivedRead(4))
  expect(result.current.feed).toMatchObject({ notifications: [request], unreadCount: 1 })
})

it('keeps the list of an event when an older answer comes in after it', async () => {
  const older = heldAnswer<NotificationFeed>()
  backend.answers['GET /api/notifications'] = older.answer
  const { result } = start()
  await answered()
  expect(backend.countOf('GET /api/notifications')).toBe(1)
  await send('notifications', { notifications: [aNotification(2)], unreadCount: 1 })
  // The first request was sent before the event and is answered after it. Its empty list must not
  // win, or the badge would fall from 1 to 0.
  await act(async () => older.give({ notifications: [], unreadCount: 0 }))
  expect(result.current.feed.unreadCount).toBe(1)
})

it('asks for a new list of workspaces, members or invitations as the event says', async () => {
  start('settings')
  const all = { refreshPendingInvitations: true, refreshWorkspaceCollaboration: true }
  // Workspace 2 is not the open one. Invitations and the list of workspaces concern the user and
  // are refreshed anyway, while the members are reloaded for the open workspace only.
  await send('workspace-collaboration-updated', { workspaceId: 2, ...all, refreshWorkspaces: true })
  expect(reactions.onInvitationsChanged).toHaveBeenCalledOnce()
  expect(reactions.onWorkspacesChanged).toHaveBeenCalledOnce()
  expect(reactions.onTeamChanged).not.toHaveBeenCalled()
})

it('counts new publications at once while another screen is open', async () => {
  const { result } = start('docs')
  await answered()
  expect(result.current.badges.unseen.value).toBe(2)
  backend.answers[UNSEEN] = { count: 3 }
  await send('published-documents-updated', { workspaceId: 1 })
  // No time passes here, so the new count can't come from the batch: it was requested as soon as
  // the event arrived.
  await answered()
  expect(result.current.badges.unseen.value).toBe(3)
})

it('counts again when the open screen could not mark its documents as seen', async () => {
  const { result } = start('shared')
  // The open screen reports its own number, so nothing is requested at the start.
  expect(backend.countOf(UNSEEN)).toBe(0)
  // Marking has no stubbed answer and fails, after which the count of 2 has to come from the
  // backend.
  await act(() => result.current.badges.markSeen([4]))
  await answered()
  expect(result.current.badges.unseen.value).toBe(2)
})

it('opens the stream again three seconds after it broke, and makes up for what it missed', async () => {
  const { news } = start()
  await signal('open')
  // The first opening only reports that the stream stands; the full refresh is kept for openings
  // after a break.
  expect(reactions.onListening).toHaveBeenCalledOnce()
  await signal('error')
  await pass(2900)
  expect(StubbedStream.open).toHaveLength(0)
  // Now 3100 ms after the error, so the new stream exists, but it has not reported 'open' yet and
  // no news may be told.
  await pass(200)
  expect(news).toEqual([])
  await signal('open')
  expect(news).toEqual(NEWS_KINDS)
  expect(reactions.onWorkspacesChanged).toHaveBeenCalledOnce()
})

it('takes a minute of silence for a break, and a stream that never opens as one sooner', async () => {
  const { news } = start()
  await signal('open')
  await pass(50_000)
  // Restarts the minute of silence. Without it the stream would count as broken after 60 seconds,
  // within the second wait of fifty.
  await send('heartbeat', {})
  await pass(50_000)
  const [silent] = StubbedStream.open
  // 50 and 11 seconds make 61 since the heartbeat, just over the limit.
  await pass(11_000)
  const [next] = StubbedStream.open
  expect(next).not.toBe(silent)
  // No stream has reported 'open' since the break, so twenty seconds are enough for yet another
  // one to take its place.
  await pass(20_000)
  expect(StubbedStream.open).toHaveLength(1)
  expect(StubbedStream.open[0]).not.toBe(next)
  expect(news).toEqual([])
  await signal('open')
  expect(news).toEqual(NEWS_KINDS)
})

it('asks whether the user is still signed in only when no stream could be opened', async () => {
  start()
  await signal('open')
  await signal('error')
  // This stream had been open, so its error is an ordinary break. The next one fails before it
  // opens, and only that raises the question about the session.
  expect(reactions.onRefused).not.toHaveBeenCalled()
  await pass(3000)
  await signal('error')
  expect(reactions.onRefused).toHaveBeenCalledOnce()
})

it.each([
  { where: 'a browser', isDesktop: false, whileHidden: 0 },
  { where: 'the desktop application', isDesktop: true, whileHidden: 1 },
])('in $where a hidden window has $whileHidden streams', async ({ isDesktop, whileHidden }) => {
  // Comes before `start`, because the hook asks for the desktop when it opens the stream.
  if (isDesktop) stubDesktop({})
  const { news, unmount } = start()
  await setVisibility('hidden')
  expect(StubbedStream.open).toHaveLength(whileHidden)
  await pass(5000)
  await setVisibility('visible')
  expect(StubbedStream.open).toHaveLength(1)
  // No 'open' was signalled, so this news comes from the return to the window, and each kind is
  // told once although the desktop kept its stream.
  expect(news).toEqual(NEWS_KINDS)
  unmount()
  expect(StubbedStream.open).toHaveLength(0)
})
