/*
 * Drives the published page against a stubbed backend and checks what the user sees and what the
 * frame is told. The tests open the page with a list of documents, replace entries of
 * `backend.answers`, and then press, type or reload to bring the next state in. `heldAnswer` gives
 * an answer that stays open until the test lets it go, which fixes the order in which overlapping
 * requests end.
 */
import { act, cleanup, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { heldAnswer, NO_NETWORK, refusal } from '../../core/testing/stubBackend.ts'
import { asking, targetKeysOf } from '../../core/testing/TestPlace.tsx'
import { aPublishedDocument } from '../../editors/published/testing.ts'
import { aVersion } from '../../editors/sheet/sampleVersions.ts'
import { LIST, openPublishedPage, press, type } from './testing.tsx'

// Unmounts the page and puts back the globals stubbed through Vitest, so that no test starts with
// what the one before left behind.
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

/**
 * The only sample with an `X-Team` header, so that text on the page means that the content of this
 * document is shown.
 */
const ORDER = aPublishedDocument(1, {
  title: 'Order',
  headers: [{ id: 1, keyName: 'X-Team', valueExample: '', description: '', sortOrder: 0 }],
})
const REFUND = aPublishedDocument(2, { title: 'Refund' })
const LATE = aPublishedDocument(3, { title: 'Late' })

const heading = (name: string) => screen.findByRole('heading', { level: 1, name })
/**
 * Holds the title of the list, `배포 문서`, followed by that of the document being read.
 */
const headings = () =>
  screen.getAllByRole('heading', { level: 1 }).map(({ textContent }) => textContent)
/**
 * Undefined when no row is current, which is how a test sees that the choice is gone.
 */
const chosen = () => document.querySelector('.app-tree [aria-current] .app-tree-title')?.textContent
const search = () => screen.getByRole<HTMLInputElement>('searchbox')
const preview = (baseUrl: string) => ({ baseUrl, categoryHeaders: [], guideContent: '' })

it('changes nothing on a reload, stays readable without a server, and empties when refused', async () => {
  const { backend, reload } = await openPublishedPage([ORDER, REFUND])
  press('Order')
  const title = await heading('Order')
  type(search(), 'ord')
  press('최종 요청 헤더')

  await reload()
  // One read comes from the press and one from the reload. Waiting for the second keeps it from
  // running into the outage set up next.
  await waitFor(() => expect(backend.countOf(`${LIST}/1`)).toBe(2))
  backend.answers[LIST] = backend.answers[`${LIST}/1`] = NO_NETWORK
  await reload()
  // The list and the open document both fail, yet the user is to be told once.
  expect(await screen.findAllByRole('alert')).toHaveLength(1)
  // `isConnected` asks for the very same DOM node, so a heading that was removed and rendered
  // again with equal text would fail here.
  expect([title.isConnected, chosen(), search().value]).toEqual([true, 'Order', 'ord'])
  expect(screen.getByRole('button', { name: '최종 요청 헤더', expanded: false })).toBeTruthy()

  // Unlike the outage, a refusal has to take away the document and the choice, since the reader is
  // no longer entitled to them.
  backend.answers[LIST] = refusal(403, 'No longer a member')
  press('다시 시도')
  await screen.findByText('No longer a member')
  expect([title.isConnected, chosen()]).toEqual([false, undefined])
})

it('reports what it lists as seen, and keeps the marks for this visit', async () => {
  const onPublishedDocumentsSeen = vi.fn()
  const { backend, tellNews } = await openPublishedPage(
    [{ ...ORDER, hasUnseenUpdate: true }, REFUND],
    { onPublishedDocumentsSeen },
  )
  press('Refund')
  await heading('Refund')
  press('업데이트 1')
  // The update filter takes Refund out of the tree and out of the reading area too, as no element
  // with that text may be left.
  expect(screen.queryByText('Refund')).toBeNull()
  press(/^Order/)

  // The server no longer marks Order as unseen, but the count below is still 2: Order keeps the
  // mark from the first load, and Late adds its own.
  backend.answers[LIST] = [ORDER, REFUND, { ...LATE, hasUnseenUpdate: true }]
  tellNews()
  // It stands out for a second only.
  await waitFor(() =>
    expect(document.querySelector('.ui-list-item-new')?.textContent).toContain('Late'),
  )
  await screen.findByText('업데이트 2')
  expect(chosen()).toBe('Order')
  // Each report lists the ids of the whole list, marked or not: 1 and 2 at first, then 1, 2 and 3.
  expect(onPublishedDocumentsSeen.mock.calls).toEqual([[[1, 2]], [[1, 2, 3]]])
})

it('reopens recent work once, shows its place in the tree, and reports what is chosen', async () => {
  const onShown = vi.fn()
  const order = { ...ORDER, categoryPath: ['Shop', 'Orders'] }
  const { backend, reload } = await openPublishedPage([order, REFUND], {
    request: asking({ publishedDocumentId: 1 }),
    onShown,
  })
  await heading('Order')
  expect(chosen()).toBe('Order')
  press('Refund')
  type(search(), 'ref')
  // The request for document 1 still stands at this reload. If it were followed more than once,
  // Order would be chosen again and the search would be disturbed.
  backend.answers[LIST] = [order, REFUND, LATE]
  await reload()
  await screen.findByText('전체 3')
  expect([chosen(), search().value]).toEqual(['Refund', 'ref'])
  expect(targetKeysOf(onShown)).toEqual(['published-document:1', 'published-document:2'])
})

it.each([
  ['opens it when it comes', null, 'Late'],
  ['gives up when the user chooses something else', 'Refund', 'Refund'],
])('waits for recent work that is not listed, and %s', async (_, pressed, expected) => {
  const { backend, ask, reload } = await openPublishedPage([ORDER, REFUND])
  press('Order')
  // Document 3 is not listed yet, so the request has to wait. Pressing Refund in the meantime ends
  // the wait, and the list that brings Late must then leave Refund chosen.
  ask(asking({ publishedDocumentId: 3 }))
  if (pressed) press(pressed)
  backend.answers[LIST] = [ORDER, REFUND, LATE]
  await reload()
  await screen.findByText('전체 3')
  await waitFor(() => expect(chosen()).toBe(expected))
})

it.each([
  ['was open', true],
  ['has only a tab', false],
])('tells the frame when a document that %s is no longer listed', async (_, isOpen) => {
  const onLost = vi.fn()
  const targetKey = 'published-document:1'
  // The key is set by hand because the frame is expected to hear exactly this one back.
  const request = { ...asking({ publishedDocumentId: 1 }), targetKey }
  const { backend, reload } = await openPublishedPage(isOpen ? [ORDER, REFUND] : [REFUND], {
    request,
    onLost,
  })
  if (isOpen) {
    await heading('Order')
    // Order has no update, so this filter hides it. Being hidden is not being lost, and the frame
    // must hear nothing until the list itself comes without the document.
    press('업데이트 0')
    expect(onLost).not.toHaveBeenCalled()
    press('전체 2')
    press('Order')
    await heading('Order')
    backend.answers[LIST] = [REFUND]
    await reload()
  }
  await waitFor(() => expect(onLost.mock.calls).toEqual([['dashboard', targetKey, 'deleted']]))
})

it('shows the settings of the category itself, never those of one below it', async () => {
  const { backend } = await openPublishedPage([
    { ...ORDER, categoryPath: ['Shop', 'Orders'] },
    { ...REFUND, categoryPath: ['Shop', 'Orders', 'Refunds'], updatedAt: '2026-04-01T00:00:00Z' },
  ])
  // Three different hosts show which preview was read. Shop has no document of its own and is
  // asked for through the list, while Orders is asked for through document 1, which lies in it.
  backend.answers[`${LIST}/category-preview`] = preview('shop.example')
  backend.answers[`${LIST}/1/category-preview`] = preview('orders.example')
  backend.answers[`${LIST}/2/category-preview`] = preview('refunds.example')
  press('Shop')
  await screen.findByText('shop.example')
  press('Orders')
  await screen.findByText('orders.example')
})

it('keeps a document until the next one is there, and shows no late answer under another name', async () => {
  const { backend } = await openPublishedPage([ORDER, REFUND, { ...LATE, categoryPath: ['Shop'] }])
  const [category, order, versions] = [heldAnswer(), heldAnswer(), heldAnswer()]
  backend.answers[`${LIST}/3/category-preview`] = category.answer
  backend.answers[`${LIST}/1`] = order.answer
  backend.answers[`${LIST}/2/version-comparison`] = versions.answer
  press('Refund')
  await heading('Refund')
  press('변경 비교')
  press('Shop')
  press('Order')
  // Order is already current in the tree, but its detail is held back, so the heading is still
  // that of Refund.
  expect([chosen(), ...headings()]).toEqual(['Order', '배포 문서', 'Refund'])
  press('Late')
  await heading('Late')

  // All three answers come when Late is open, and each belongs to something already left: the
  // category Shop, the document Order and the versions of Refund. Neither their content nor the
  // error may show up.
  await act(async () => {
    category.give(preview('shop.example'))
    order.give(ORDER)
    versions.give(refusal(500, 'late failure'))
  })
  expect(headings()).toEqual(['배포 문서', 'Late'])
  expect(document.body.textContent).not.toMatch(/shop\.example|late failure|X-Team/)
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('opens the versions of what is still shown while the next document loads, and keeps it till they close', async () => {
  const { backend } = await openPublishedPage([ORDER, REFUND])
  const order = heldAnswer()
  backend.answers[`${LIST}/1`] = order.answer
  backend.answers[`${LIST}/2/version-comparison`] = refusal(500, 'Versions of Refund')
  press('Refund')
  await heading('Refund')
  press('Order')
  press('변경 비교')
  await screen.findByText('Versions of Refund')
  // Order arrives while the versions of Refund are open. The page stays with Refund, or the dialog
  // would stand over another document, and moves on when it is closed.
  await act(async () => order.give(ORDER))
  expect(headings()).toContain('Refund')
  press('버전 보기 닫기')
  await heading('Order')
})

it('tells the team in which version a document was moved', async () => {
  const { backend } = await openPublishedPage([REFUND])
  // The current version lies in category 5, which the answer for the categories names `Shop`. The
  // comparison is thus expected to show that name as added, not a bare id.
  const [current, previous] = [aVersion(2, { categoryId: 5 }), aVersion(1)]
  const comparison = { currentVersionId: current.id, versions: [current, previous] }
  backend.answers[`${LIST}/2/version-comparison`] = comparison
  backend.answers['GET /api/workspaces/7/categories'] = [{ id: 5, name: 'Shop', parentId: null }]
  press('Refund')
  await heading('Refund')
  press('변경 비교')
  expect((await screen.findByText('Shop')).className).toContain('review-diff-added')
})

it('reads a document that failed again when its row is pressed, and hands it to the console', async () => {
  const onOpenEndpointTest = vi.fn()
  const { backend } = await openPublishedPage([ORDER], { onOpenEndpointTest })
  backend.answers[`${LIST}/1`] = refusal(500, 'Broken')
  press('Order')
  await screen.findByText('Broken')
  backend.answers[`${LIST}/1`] = ORDER
  press('Order')
  await heading('Order')
  press('더보기')
  press('테스트 콘솔', 'menuitem')
  // `lastCall` is a list of arguments, hence the array around the one seed. `toMatchObject` leaves
  // the other fields of the seed unchecked.
  expect(onOpenEndpointTest.mock.lastCall).toMatchObject([
    { label: 'Order 배포 버전', pathTemplate: '/things/1' },
  ])
})
