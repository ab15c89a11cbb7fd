/*
 * Drives the whole received documents page from the outside: a test changes the stubbed answers,
 * announces news and checks what the user sees. `open` renders the page and returns the stub, the
 * spies and `ask`; the small helpers find and press things on screen. Held answers let a test
 * decide in which order replies arrive, so races can be replayed.
 */
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ReceivedShareRequest } from '../../../contract/api/shares.ts'
import { tellWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import type { OpenRequest } from '../../core/screens/place.tsx'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, NO_NETWORK, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { asking, TestPlace } from '../../core/testing/TestPlace.tsx'
import { aPublishedDocument } from '../../editors/published/testing.ts'
import { ReceivedSharedDocumentsPage } from './ReceivedSharedDocumentsPage.tsx'

beforeEach(() => {
  // Each media query matches, one for reduced motion included.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  Element.prototype.scrollIntoView = () => {}
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

const PATH = '/api/received-shared-documents'
const LIST = `GET ${PATH}`
const REQUESTS = `${LIST}/requests`

/** Serves as a list item and as its detail. */
function aReceived(id: number, values: Parameters<typeof aPublishedDocument>[1] = {}) {
  return {
    ...aPublishedDocument(id, { categoryPath: ['Orders'], ...values }),
    publishedDocumentId: id,
    latestSharedAt: '2026-03-02T00:00:00Z',
    deliveredAt: '2026-03-02T00:00:00Z',
    sourceWorkspaceId: 7,
    sourceWorkspaceName: 'Moa',
    sharedByUsername: 'park@moa.example',
    sharedByDisplayName: 'Park',
    receivedVia: [],
  }
}

/**
 * By default `shareIds` is empty. The accept test passes two ids, to see that one card can answer
 * for both shares.
 */
function aRequest(shareId: number, shareIds: readonly number[] = []): ReceivedShareRequest {
  return {
    ...aReceived(shareId),
    title: `Request ${shareId}`,
    shareId,
    shareIds,
    sourceType: 'DOCUMENT',
    targetType: 'USER',
    documentCount: 1,
    targetWorkspaceName: null,
    requestedAt: '2026-03-02T00:00:00Z',
  }
}

/**
 * `answers` is spread last, so a test can replace the list, the requests or a single detail.
 * Detail 3 is served although the list holds only 1 and 2, so a later list can bring in a document
 * that opens.
 */
async function open(request: OpenRequest | null = null, answers = {}) {
  // A list cached by the test before could otherwise answer here.
  invalidateApiReadCache()
  const backend = stubBackend({
    [LIST]: [aReceived(1), aReceived(2)],
    [REQUESTS]: [],
    ...Object.fromEntries([1, 2, 3].map((id) => [`${LIST}/${id}`, aReceived(id)])),
    ...answers,
  })
  const told = {
    onPendingRequestCountChange: vi.fn(),
    onDocumentRead: vi.fn(),
    onOpenEndpointTest: vi.fn(),
  }
  const context = { user: aUser(), workspace: aWorkspace(1), navigate: () => {} }
  const heard = { onShown: vi.fn(), onLost: vi.fn() }
  const page = (asked: OpenRequest | null) => (
    <ScreenContext value={context}>
      <TestPlace request={asked} {...heard}>
        <ReceivedSharedDocumentsPage {...told} />
      </TestPlace>
    </ScreenContext>
  )
  const { rerender } = render(page(request))
  // The sender's button with its count appears once the document list is drawn. The requests are a
  // separate read and may still be under way, so tests wait for them on their own.
  await screen.findByRole('button', { name: /^Moa \d/ })
  return { backend, ...told, ...heard, ask: (asked: OpenRequest) => rerender(page(asked)) }
}

const headings = () =>
  screen.getAllByRole('heading', { level: 1 }).map(({ textContent }) => textContent)
const shows = (name: string) => screen.findByRole('heading', { level: 1, name })
/**
 * The selector keeps to titles in the tree, as an open document shows the same text in its
 * heading.
 */
const row = (title: string) => screen.findByText(title, { selector: '.app-tree-title' })
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }))
const search = () => screen.getByRole<HTMLInputElement>('searchbox')
/**
 * Role queries skip what is hidden from the accessibility tree, and `queryAll` gives an empty list
 * where `getAll` would throw.
 */
const cards = () => screen.queryAllByRole('article').map((card) => card.getAttribute('aria-label'))
const news = () =>
  act(() => {
    // Emptied before the news, or the reload it sets off could be served the old answers.
    invalidateApiReadCache()
    tellWorkspaceNews(1, 'received')
  })

it('marks a new version as seen only once its text is shown, also with a slow clock', async () => {
  const seen = `POST ${PATH}/1/seen`
  const { backend, onDocumentRead, onOpenEndpointTest } = await open(
    asking({ publishedDocumentId: 1 }),
    { [seen]: {} },
  )
  await shows('Document 1')
  expect(onDocumentRead).toHaveBeenCalledExactlyOnceWith(1)

  // A publishing time far ahead of the local clock, as a slow clock would see it. Nothing may wait
  // for that time to pass.
  const publishedAt = '2999-01-01T00:00:00Z'
  const second = aReceived(1, { title: 'New', versionNumber: 2, sourceVersionId: 9, publishedAt })
  const text = heldAnswer()
  // The list brings version 2 at once, while its text is held back. In between the new version is
  // announced but version 1 is still on screen, so nothing may be reported as seen.
  Object.assign(backend.answers, { [LIST]: [second], [`${LIST}/1`]: text.answer })
  news()
  await screen.findByText('새 배포 도착')
  screen.getByText('배포 버전 v1')
  expect(backend.countOf(seen)).toBe(0)
  expect(onDocumentRead).toHaveBeenCalledOnce()

  // Only now can the new text appear, and with it exactly one POST and the second
  // `onDocumentRead`.
  text.give(second)
  await shows('New')
  screen.getByText('배포 버전 v2')
  await waitFor(() => expect(screen.queryByText('갱신 필요')).toBeNull())
  expect(backend.countOf(seen)).toBe(1)
  expect(onDocumentRead).toHaveBeenCalledTimes(2)

  press('테스트 콘솔')
  expect(onOpenEndpointTest.mock.lastCall?.[0]).toMatchObject({ label: 'Moa · New 배포 버전' })
})

it('keeps choice, search and document through reloads, and under one error line', async () => {
  const { backend, onShown } = await open(asking({ publishedDocumentId: 1 }))
  await shows('Document 1')
  fireEvent.click(await row('Document 2'))
  // The element itself is kept: `isConnected` stays true only if the reloads leave this heading in
  // place instead of building a new one.
  const title = await shows('Document 2')
  expect(onShown.mock.lastCall?.[1]).toMatchObject({
    targetKey: 'received-document:2',
    restore: { publishedDocumentId: 2, categoryKey: 'workspace:7/category:Orders' },
  })
  // The documents must match this by something other than their title, since the row of Document 3
  // is still looked up under it.
  fireEvent.change(search(), { target: { value: 'things' } })

  backend.answers[LIST] = [1, 2, 3].map((id) => aReceived(id))
  news()
  await row('Document 3')
  // Both reads fail the same way, yet only one alert may stand, with the open document and the
  // search untouched.
  Object.assign(backend.answers, { [LIST]: NO_NETWORK, [REQUESTS]: NO_NETWORK })
  news()
  await screen.findByRole('alert')
  expect([title.isConnected, search().value]).toEqual([true, 'things'])
  expect(screen.getAllByRole('alert')).toHaveLength(1)

  // A refusal differs from a lost connection: after a 403 the page lets go of the document and
  // shows the hint to choose one.
  backend.answers[LIST] = refusal(403)
  press('다시 시도')
  await screen.findByText('받은 문서를 선택해 주세요')
})

it.each([
  ['is opened when it arrives', null, 'Document 3'],
  ['gives way to what the user chose meanwhile', 'Document 1', 'Document 1'],
])('the document of a notification %s', async (_, chosen, expected) => {
  // Document 3 is not in the first list, so the request has to wait for a later one. The search
  // typed meanwhile is cleared only if document 3 is opened in the end; a choice made by the user
  // keeps it.
  const { backend } = await open(asking({ publishedDocumentId: 3 }))
  fireEvent.change(search(), { target: { value: 'things' } })
  if (chosen) fireEvent.click(await row(chosen))
  backend.answers[LIST] = [1, 2, 3].map((id) => aReceived(id))
  news()
  await row('Document 3')
  await shows(expected)
  expect(search().value).toBe(chosen ? 'things' : '')
})

it('never shows the slow answer about a document under the category chosen after it', async () => {
  const slow = heldAnswer()
  const preview = { baseUrl: 'https://moa.example', categoryHeaders: [], guideContent: '' }
  await open(asking({ publishedDocumentId: 1 }), {
    [`${LIST}/1`]: slow.answer,
    [`${LIST}/category-preview`]: preview,
  })
  fireEvent.click(await row('Orders'))
  await screen.findByText('https://moa.example')
  // The late answer comes when the category is already on screen. `act` lets it be worked off
  // before the headings are read, so a wrong one would have had its chance to appear.
  await act(async () => slow.give(aReceived(1)))
  expect(headings()).toEqual(['받은 문서', 'Orders'])
})

it('reads an open category again when its owner changed only its address', async () => {
  const preview = { baseUrl: 'https://old.example', categoryHeaders: [], guideContent: '' }
  const { backend } = await open(asking({ publishedDocumentId: 1 }), {
    [`${LIST}/category-preview`]: preview,
  })
  fireEvent.click(await row('Orders'))
  await screen.findByText('https://old.example')
  // Only the preview changes; the list answers with equal documents, so the category has to be
  // read again without any difference in the tree.
  backend.answers[`${LIST}/category-preview`] = { ...preview, baseUrl: 'https://new.example' }
  news()
  await screen.findByText('https://new.example')
})

it('opens the request of a notification once', async () => {
  const { backend, ask } = await open(null, { [REQUESTS]: [aRequest(5), aRequest(6)] })
  fireEvent.change(search(), { target: { value: 'things' } })
  // The panel has not been opened by hand, so the request has to unfold it, mark card 6 and clear
  // the search.
  ask(asking({ shareRequestDocumentId: 6 }))
  await screen.findByRole('article', { name: 'Request 6', current: true })
  expect(search().value).toBe('')

  // Folds the panel again. Request 6 is still in the next list, but the notification is used up
  // and must not unfold the panel a second time.
  press('수락 대기 2건')
  backend.answers[REQUESTS] = [aRequest(6)]
  news()
  await screen.findByRole('button', { name: '수락 대기 1건', expanded: false })
})

it('answers one request at a time, and no older list brings the card back', async () => {
  // The first card covers shares 4 and 5, so accepting it also removes the card of request 5 and
  // leaves one.
  const requests = [aRequest(4, [4, 5]), aRequest(5), aRequest(6)]
  const accepted = heldAnswer()
  const accept = vi.fn(accepted.answer)
  const { backend, onPendingRequestCountChange } = await open(null, {
    [REQUESTS]: requests,
    [`POST ${PATH}/requests/accept`]: accept,
    [`POST ${PATH}/requests/decline`]: refusal(500, 'Not now'),
  })
  fireEvent.click(await screen.findByRole('button', { name: '수락 대기 3건' }))
  press('Request 6 공유 요청 거절')
  await screen.findByText('Not now')
  // A refused decline shows its message and takes no card away.
  expect(cards()).toHaveLength(3)

  const older = heldAnswer()
  backend.answers[REQUESTS] = older.answer
  news()
  // Makes sure this read is under way before the accept. Its answer, given last, still holds all
  // three requests and so is out of date by then.
  await waitFor(() => expect(backend.countOf(REQUESTS)).toBe(2))
  // `fireEvent.click` does not move the focus, so it is set by hand, as a press by keyboard would
  // have it.
  screen.getByRole('button', { name: 'Request 4 공유 요청 수락' }).focus()
  press('Request 4 공유 요청 수락')
  // Pressed while the first answer is still running, so it must have no effect: `accept` is
  // expected exactly once.
  press('Request 6 공유 요청 수락')
  await waitFor(() => expect(accept).toHaveBeenCalled())
  // The requests read that follows is never answered, so the cards can go only because of the
  // accept itself. The changed document list shows up as `Moa 1`, which proves that it was read
  // again.
  Object.assign(backend.answers, { [REQUESTS]: heldAnswer().answer, [LIST]: [aReceived(3)] })
  accepted.give({ updatedCount: 2 })
  await screen.findByRole('button', { name: 'Moa 1' })
  await act(async () => older.give(requests))

  expect(accept).toHaveBeenCalledExactlyOnceWith({ shareIds: [4, 5] }, expect.anything())
  expect(cards()).toEqual(['Request 6'])
  expect(onPendingRequestCountChange).toHaveBeenLastCalledWith(1)
  // The focused button left with its card, so the focus has gone on to the toggle.
  expect(document.activeElement).toBe(screen.getByRole('button', { name: '수락 대기 1건' }))
})
