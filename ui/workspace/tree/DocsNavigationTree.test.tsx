import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import type { HTMLAttributes } from 'react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { tellBackendSign } from '../../core/events/backendSigns.ts'
import { heldAnswer, NO_NETWORK, refusal } from '../../core/testing/stubBackend.ts'
import { aCategoryDetail, aDocumentDetail } from '../../model/testing/details.ts'
import { aNavigation, rowTitles, searchField, typeSearch } from '../testing/aNavigation.tsx'
import { answerQuestion } from '../testing/aPage.ts'

const SPACE = '/api/workspaces/1'
const SEARCH = `GET ${SPACE}/documents/search`
const RENAME = `PUT ${SPACE}/categories/1`
const CLOSED = ['Orders', 'Empty', 'health']

const categories = [
  aCategoryDetail(1, { name: 'Orders', sortOrder: 0 }),
  aCategoryDetail(2, { name: 'Items', parentId: 1 }),
  aCategoryDetail(3, { name: 'Empty', sortOrder: 1 }),
]
const documents = (
  [
    ['find users', 'GET', 1, 3, 3],
    ['add users', 'POST', 2, 4, 2],
    ['health', 'GET', null, 1, null],
  ] as const
).map(([title, method, categoryId, latestVersionNumber, publishedVersionNumber], index) =>
  aDocumentDetail(index + 1, {
    ...{ title, method, categoryId, latestVersionNumber, publishedVersionNumber },
    endpoint: '/',
  }),
)

function aTree(answers: Record<string, unknown> = {}, workspace?: Partial<Workspace>) {
  return aNavigation(
    {
      [`GET ${SPACE}/categories`]: categories,
      [`GET ${SPACE}/documents`]: documents,
      ...Object.fromEntries(categories.map((one) => [`GET ${SPACE}/categories/${one.id}`, one])),
      ...Object.fromEntries(documents.map((one) => [`GET /api/documents/${one.id}`, one])),
      [SEARCH]: [],
      ...answers,
    },
    workspace,
  )
}

const rowOf = (title: string) => screen.getByText(title).closest('.app-tree-row') as HTMLElement
const tooltipOf = (title: string) => screen.getByText(title).closest('button')?.title
const press = (name: string, role = 'button') => fireEvent.click(screen.getByRole(role, { name }))
const nameField = () => screen.queryByRole<HTMLInputElement>('textbox')
const focusIn = (place: HTMLAttributes<HTMLElement>) => {
  const { getByRole } = render(
    <div {...place}>
      <button type="button">행 추가</button>
    </div>,
  )
  getByRole('button', { name: '행 추가' }).focus()
}
const toldInStatus = (text: string) => screen.findByText(text, { selector: '[role="status"] *' })

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('passes the mark of an unpublished version down as its categories open', async () => {
  const { opened } = await aTree()
  expect(rowTitles()).toEqual(CLOSED)
  expect(rowOf('Orders').textContent).toBe('Orders2')
  expect(tooltipOf('Orders')).toBe('Orders · 카테고리 선택 · 하위 문서 배포 필요 · 잡아서 이동')

  for (const name of ['Orders', 'Items', 'Orders']) fireEvent.click(await screen.findByText(name))
  await screen.findByRole('button', { name: 'add users, 배포 필요 · 배포 v2 · 최신 v4' })
  expect(rowTitles()).toEqual(['Orders', 'Items', 'add users', 'find users', 'Empty', 'health'])
  expect(rowOf('Orders').querySelector('.app-dot')).toBeNull()
  expect(tooltipOf('find users')).toBe('find users')

  press('health, 미배포 · 최신 v1')
  expect(opened()).toEqual({ kind: 'document', id: 3 })
  expect(screen.getByRole('button', { current: 'page' }).textContent).toBe('GEThealth')
})

it.each([
  ['VIEWER', [], false],
  ['WORKER', ['문서 추가'], false],
  ['ADMIN', ['문서 추가', '하위 카테고리 추가'], true],
] as const)('offers a %s of a team what the role allows', async (role, actions, isAdmin) => {
  await aTree({}, { scope: 'TEAM', currentUserRole: role })
  fireEvent.pointerEnter(rowOf('Orders'))
  for (const menu of screen.queryAllByLabelText('Orders 폴더 작업')) fireEvent.click(menu)
  expect(screen.queryAllByRole('menuitem').map((item) => item.textContent)).toEqual(actions)
  expect(screen.queryByText('새로 만들기') !== null).toBe(actions.length > 0)
  expect(screen.queryByText('OpenAPI 가져오기') !== null).toBe(isAdmin)
  expect(screen.queryByText('최신본 2건 일괄 배포') !== null).toBe(isAdmin)
  expect(rowOf('health').draggable).toBe(isAdmin)
  fireEvent.doubleClick(screen.getByText('Orders'))
  expect(nameField()).toBeNull()
})

describe('search', () => {
  const RESULTS = '검색된 문서 1건 · 제목·본문 통합검색'
  it.each([
    ['GET users', [], ['Orders', 'find users'], RESULTS],
    ['items', [], ['Orders', 'Items', 'add users'], RESULTS],
    ['empty', [], ['Empty'], '검색된 카테고리 1개'],
    ['coupon', [{ documentId: 3, matchedIn: 'CONTENT' }], ['health'], '본문 일치'],
    ['coupon', [], [], '문서명, 본문, 필드명 또는 예제 값으로 다시 찾아보세요.'],
    ['health', refusal(500), ['health'], '본문 검색에 실패해 문서명 결과만 표시합니다.'],
  ])('for "%s", answered %j, shows %j', async (text, answer, titles, words) => {
    await aTree({ [SEARCH]: answer })
    typeSearch(text)
    screen.getByText('문서명과 본문을 검색하고 있습니다…')
    await screen.findByText(words)
    expect(rowTitles()).toEqual(titles)
    screen.getByText('최신본 2건 일괄 배포')
    expect(document.querySelector('[draggable]')).toBeNull()
  })

  it('is repeated after a failure when the backend is there again', async () => {
    const { backend } = await aTree({ [SEARCH]: refusal(503) })
    typeSearch('coupon')
    await screen.findByText('본문 검색에 실패해 문서명 결과만 표시합니다.')
    backend.answers[SEARCH] = [{ documentId: 3, matchedIn: 'CONTENT' }]
    act(tellBackendSign)
    await screen.findByText('본문 일치')
  })

  it('has folds of its own, and gives the former ones back', async () => {
    await aTree()
    typeSearch('users')
    fireEvent.click(within(rowOf('Items')).getByLabelText('카테고리 접기'))
    expect(rowTitles()).toEqual(['Orders', 'Items', 'find users'])
    typeSearch('')
    expect(rowTitles()).toEqual(CLOSED)
  })

  it('keeps its results while the next syllable is composed', async () => {
    await aTree({ [`GET ${SPACE}/categories`]: [aCategoryDetail(1, { name: '주문' })] })
    fireEvent.compositionStart(searchField())
    for (const text of ['주', '줌', '주무', '주문']) {
      typeSearch(text)
      expect(rowTitles()).toEqual(['주문', 'find users'])
    }
  })

  it('asks once for a word, never for half a syllable, and drops a late answer', async () => {
    const late = heldAnswer<unknown>()
    const { backend } = await aTree({ [SEARCH]: late.answer })
    vi.useFakeTimers()
    const typeAndPause = async (text: string, pause: number) => {
      typeSearch(text)
      await act(() => vi.advanceTimersByTimeAsync(pause))
    }
    fireEvent.compositionStart(searchField())
    await typeAndPause('ㅋ', 5000)
    expect(rowTitles()).toEqual(CLOSED)
    for (const text of ['쿠', '쿠포', '쿠폰']) await typeAndPause(text, 400)
    expect(backend.countOf(SEARCH)).toBe(0)
    await act(() => vi.advanceTimersByTimeAsync(5000))
    expect(backend.countOf(SEARCH)).toBe(1)

    backend.answers[SEARCH] = []
    fireEvent.compositionEnd(searchField())
    await typeAndPause('쿠폰 2', 250)
    expect(backend.countOf(SEARCH)).toBe(2)
    late.give([{ documentId: 3, matchedIn: 'CONTENT' }])
    await act(() => vi.advanceTimersByTimeAsync(1000))
    expect(rowTitles()).toEqual([])
  })
})

it('reveals a restored document; the restore ends a search, but not one typed since', async () => {
  const { change, open, reload } = await aTree()
  const scrollIntoView = vi.fn()
  typeSearch('health')
  change({ revealKey: 1 })
  expect(searchField().value).toBe('')

  typeSearch('users')
  screen.getByRole('button', { name: /^add users/ }).scrollIntoView = scrollIntoView
  await open({ kind: 'document', id: 2 })
  expect(searchField().value).toBe('users')
  await waitFor(() => expect(scrollIntoView).toHaveBeenCalled())
  typeSearch('')
  expect(rowTitles()).toContain('add users')

  fireEvent.click(within(rowOf('Orders')).getByLabelText('카테고리 접기'))
  await reload()
  expect(rowTitles()).toEqual(CLOSED)
})

describe('renaming', () => {
  async function typeName(
    value: string,
    answer: unknown = (sent: object) => aCategoryDetail(1, sent),
  ) {
    const tree = await aTree({ [RENAME]: answer })
    fireEvent.doubleClick(screen.getByText('Orders'))
    const field = screen.getByRole<HTMLInputElement>('textbox')
    fireEvent.change(field, { target: { value } })
    return { ...tree, field }
  }

  it.each([
    [' 주문 ', 'Enter', '주문', 1],
    ['주문', 'Tab', '주문', 1],
    ['주문', 'Escape', 'Orders', 0],
    ['  ', 'Enter', 'Orders', 0],
    ['Orders ', 'Enter', 'Orders', 0],
  ])('to "%s", ended by %s, leaves "%s"', async (typed, key, name, calls) => {
    const { backend, field } = await typeName(typed)
    const keyThenBlur = () => {
      fireEvent.keyDown(field, { key })
      fireEvent.blur(field)
    }
    // Escape, as in a browser, where the field still hears that it loses the focus.
    if (key === 'Escape') act(keyThenBlur)
    else keyThenBlur()
    await waitFor(() => expect(rowTitles()).toContain(name))
    expect(backend.countOf(RENAME)).toBe(calls)
  })

  it.each(['Enter', 'Escape'])('leaves %s to a syllable that is being composed', async (key) => {
    const { field } = await typeName('주무')
    fireEvent.keyDown(field, { key, isComposing: true })
    expect(nameField()?.readOnly).toBe(false)
  })

  it('says why a name was refused, and keeps it for another try', async () => {
    const { field } = await typeName('Empty', refusal(409, 'That name is taken.'))
    fireEvent.keyDown(field, { key: 'Enter' })
    await toldInStatus('That name is taken.')
    await waitFor(() => expect(nameField()).toMatchObject({ value: 'Empty', readOnly: false }))
    fireEvent.keyDown(field, { key: 'Escape' })
    expect(screen.queryByText('That name is taken.')).toBeNull()
  })
})

it.each([
  ['opens it for naming', () => {}, { kind: 'category', id: 9 }, '새 카테고리 1', ''],
  [
    'leaves alone what was opened meanwhile',
    () => fireEvent.click(screen.getByText('health')),
    { kind: 'document', id: 3 },
    undefined,
    '',
  ],
  [
    'leaves what is open to whoever has gone on in it',
    () => focusIn({ className: 'docs-work-area' }),
    null,
    undefined,
    '',
  ],
  [
    'leaves what is open to whoever has opened a dialog there',
    () => focusIn({ role: 'dialog', 'aria-modal': true }),
    null,
    undefined,
    '',
  ],
  [
    'leaves the caret to a search that began meanwhile',
    () => {
      searchField().focus()
      typeSearch('health')
    },
    { kind: 'category', id: 9 },
    undefined,
    'health',
  ],
  [
    'leaves the name of a found category to whoever types it',
    () => {
      typeSearch('items')
      fireEvent.doubleClick(screen.getByText('Items'))
    },
    { kind: 'category', id: 9 },
    'Items',
    'items',
  ],
  [
    'ends a search beside what is typed elsewhere',
    () => {
      typeSearch('health')
      render(<select />)
        .getByRole('combobox')
        .focus()
    },
    { kind: 'category', id: 9 },
    undefined,
    '',
  ],
])('keeps a new category inert until it exists, then %s', async (_, goOn, target, field, text) => {
  const creation = heldAnswer<unknown>()
  const { opened } = await aTree({ [`POST ${SPACE}/categories`]: creation.answer })
  press('새로 만들기')
  press('최상위 카테고리 추가', 'menuitem')
  const name = '새 카테고리 1'
  expect(rowOf(name).hasAttribute('inert')).toBe(true)
  goOn()

  creation.give(aCategoryDetail(9, { name }))
  await waitFor(() => {
    expect(document.querySelector('.app-tree-row[inert]')).toBeNull()
    expect(opened()).toEqual(target)
    expect(nameField()?.value).toBe(field)
  })
  await act(async () => {})
  expect(opened()).toEqual(target)
  expect(searchField().value).toBe(text)
})

describe('dragging', () => {
  const MOVE = 'PUT /api/documents/3/move'
  const dataTransfer = { setData() {}, setDragImage() {} }
  const begin = () => fireEvent.dragStart(rowOf('health'), { dataTransfer })

  it('takes one move at a time, and says why it was refused', async () => {
    const move = heldAnswer<Response>()
    await aTree({ [MOVE]: move.answer })
    begin()
    fireEvent.drop(rowOf('Orders'))
    expect(begin()).toBe(false)
    move.give(refusal(409, 'The document has changed.'))
    await toldInStatus('The document has changed.')
    expect(begin()).toBe(true)
  })

  it.each(['search', 'reload'])('is given up for a %s', async (cause) => {
    const { backend, reload } = await aTree()
    begin()
    fireEvent.dragOver(rowOf('Orders'))
    expect(rowOf('Orders').dataset.drop).toBe('inside')
    backend.answers[`GET ${SPACE}/documents`] = documents.slice(1)
    if (cause === 'search') typeSearch('e')
    else await reload()
    expect(document.querySelector('[data-drop], [data-dragged], .docs-drag-image')).toBeNull()
    await act(async () => fireEvent.drop(rowOf('Orders')))
    expect(backend.countOf(MOVE)).toBe(0)
  })
})

describe('failures', () => {
  it('never look like an empty workspace', async () => {
    const { backend, reload } = await aNavigation({ [`GET ${SPACE}/categories`]: NO_NETWORK })
    const invitations = () => screen.queryAllByText(/아직 생성된 카테고리가 없습니다|새로 만들기/)
    expect(invitations()).toHaveLength(0)
    backend.answers[`GET ${SPACE}/categories`] = []
    await reload()
    expect(invitations()).toHaveLength(2)
  })

  it('of a reload leave the rows under a note with a retry', async () => {
    const { backend, reload } = await aTree()
    backend.answers[`GET ${SPACE}/documents`] = NO_NETWORK
    await reload()
    expect(rowTitles()).toEqual(CLOSED)
    backend.answers[`GET ${SPACE}/documents`] = []
    press('다시 시도')
    await waitFor(() => expect(rowTitles()).toEqual(['Orders', 'Empty']))
    expect(screen.queryByRole('alert')).toBeNull()
  })

  it('end by themselves when the backend is there again', async () => {
    const read = 'GET /api/documents/3'
    const lost = { [`GET ${SPACE}/documents`]: NO_NETWORK, [read]: refusal(503) }
    const { backend, open, opened, page } = await aTree(lost)
    await open({ kind: 'document', id: 3 })
    expect([page.read().open.kind, rowTitles()]).toEqual(['failed', []])
    Object.assign(backend.answers, { [`GET ${SPACE}/documents`]: documents, [read]: documents[2] })
    act(tellBackendSign)
    await waitFor(() => expect([page.read().open.kind, rowTitles()]).toEqual(['document', CLOSED]))
    expect(opened()).toEqual({ kind: 'document', id: 3 })
  })

  it('of publishing are told in the words of the backend', async () => {
    await aTree({ [`POST ${SPACE}/shared-documents/publish-latest`]: refusal(403, 'Not yours.') })
    press('최신본 2건 일괄 배포')
    await answerQuestion(true)
    await toldInStatus('Not yours.')
  })
})
