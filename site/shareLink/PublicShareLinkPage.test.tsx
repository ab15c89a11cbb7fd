import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import { LINK_PASSWORD_HEADER } from '../../contract/constants.ts'
import { heldAnswer } from '../../ui/core/testing/stubBackend.ts'
import { aPublishedDocument } from '../../ui/editors/published/testing.ts'
import { loadAndExportPdf } from '../../ui/editors/report/loadAndExportPdf.ts'
import { ShareLinkRoute } from './ShareLinkRoute.tsx'

vi.mock('../../ui/editors/report/loadAndExportPdf.ts')

// Compiling them may take longer than a test waits for a text.
beforeAll(async () => {
  await import('./LinkBrowser.tsx')
  await import('../../ui/editors/reading/ReadingVersions.tsx')
})

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  window.history.replaceState(null, '')
})

const META: PublicShareLinkMeta = {
  label: 'Orders',
  targetType: 'CATEGORY',
  workspaceName: 'shop',
  brandingName: null,
  brandingLogoDataUrl: null,
  hideQuorvaneBranding: false,
  createdByName: 'Anna',
  createdAt: '2026-03-01T00:00:00Z',
  expiresAt: null,
  passwordProtected: false,
  documentCount: 2,
}
const [FIRST, SECOND] = [aPublishedDocument(1), aPublishedDocument(2)]

type Answer = () => Response | Promise<Response>
const json =
  (body: unknown): Answer =>
  () =>
    Response.json(body)
const refusal =
  (status: number, message: string): Answer =>
  () =>
    Response.json({ message, code: 'REFUSED' }, { status })

/** Answers are named by the path behind the token, and may be changed while the page is open. */
function openLink(meta: Partial<PublicShareLinkMeta> = {}, more: Record<string, Answer> = {}) {
  const answers: Record<string, Answer> = {
    '': json({ ...META, ...meta }),
    '/documents': json([FIRST, SECOND]),
    '/documents/1': json(FIRST),
    '/documents/2': json(SECOND),
    ...more,
  }
  const calls: [path: string, password: string | null][] = []
  vi.stubGlobal('fetch', async (url: string, { headers }: RequestInit) => {
    const path = url.replace(/.*\/public-links\/\w+/, '')
    calls.push([path, new Headers(headers).get(LINK_PASSWORD_HEADER)])
    return answers[path]?.()
  })
  return { answers, calls, ...render(<ShareLinkRoute token="first" />) }
}

const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }))
const heading = (name: string) => screen.findByRole('heading', { name })
const alerts = () => screen.queryAllByRole('alert').flatMap((alert) => alert.textContent || [])
const told = (text: string) =>
  waitFor(() => expect(alerts()).toEqual([expect.stringContaining(text)]))
const headOf = (name: string) =>
  document.head.querySelector<HTMLMetaElement>(`[name="${name}"], [property="${name}"]`)?.content

it('sends a password trimmed, at each press, with every read but the first, and to no other link', async () => {
  const { answers, calls, rerender } = openLink(
    { passwordProtected: true },
    { '/documents': refusal(401, '비밀번호가 맞지 않습니다.') },
  )
  const submit = async (value: string) => {
    fireEvent.change(await screen.findByLabelText('비밀번호'), { target: { value } })
    await press('문서 열기')
  }
  await submit('  ')
  await told('비밀번호를 입력해 주세요.')
  for (const _ of ['first', 'again']) {
    await submit(' wrong ')
    expect(alerts()).toEqual([])
    await told('비밀번호가 맞지 않습니다. 공유자')
  }
  answers['/documents'] = refusal(500, 'Broken')
  await submit('right')
  await told('Broken')

  answers['/documents'] = json([FIRST])
  await submit('right')
  await press('Document 1')
  await heading('Document 1')
  rerender(<ShareLinkRoute token="second" />)
  await screen.findByLabelText('비밀번호')
  expect(calls).toEqual([
    ['', null],
    ['/documents', 'wrong'],
    ['/documents', 'wrong'],
    ['/documents', 'right'],
    ['/documents', 'right'],
    ['/documents/1', 'right'],
    ['', null],
  ])
})

it.each([
  [{}, 'shop', { logo: 'Quorvane', isPowered: false, hasSignUp: true, hasImage: true }],
  [
    { brandingName: ' Moa ' },
    'Moa',
    { logo: null, isPowered: true, hasSignUp: true, hasImage: true },
  ],
  [
    { brandingLogoDataUrl: 'data:image/png;base64,' },
    'shop',
    { logo: 'shop 로고', isPowered: true, hasSignUp: true, hasImage: false },
  ],
  [
    { hideQuorvaneBranding: true },
    'shop',
    { logo: null, isPowered: false, hasSignUp: false, hasImage: false },
  ],
])('with the brand %j the page is that of %s', async (meta, name, expected) => {
  openLink(meta)
  expect(headOf('robots')).toBe('noindex, nofollow, noarchive')
  await screen.findByRole('searchbox')
  const logo = screen.queryByRole('img')
  expect({
    logo: logo && (logo.getAttribute('alt') ?? logo.getAttribute('aria-label')),
    isPowered: screen.queryByText('Powered by Quorvane') !== null,
    hasSignUp: screen.queryByRole('link')?.getAttribute('href') === '/#download',
    hasImage: headOf('og:image') !== undefined,
  }).toEqual(expected)
  expect([document.title, headOf('og:site_name'), headOf('robots')]).toEqual([
    `Orders | ${name}`,
    name,
    'noindex, nofollow, noarchive',
  ])
})

it('shows the initial in place of a logo that cannot be read', async () => {
  openLink({ brandingLogoDataUrl: 'data:image/png;base64,' })
  await screen.findByRole('searchbox')
  fireEvent.error(screen.getByRole('img'))
  expect(screen.queryByRole('img')).toBeNull()
  screen.getByText('S')
})

it('never takes a failed list for an empty one', async () => {
  const { answers } = openLink({}, { '/documents': refusal(500, 'Broken') })
  await told('Broken')
  expect(screen.queryByText('현재 공개 가능한 문서가 없습니다.')).toBeNull()
  answers['/documents'] = json([])
  await press('다시 시도')
  await screen.findByText('현재 공개 가능한 문서가 없습니다.')
})

it('tells of a refused read beside the tree, and of other failures where they happened', async () => {
  const versions = '/documents/1/version-comparison'
  const { answers } = openLink({}, { '/documents/1': refusal(401, '비밀번호가 필요합니다.') })
  await press('Document 1')
  await heading('왼쪽에서 문서를 선택해 주세요')
  await told('공유자가 설정한 비밀번호')

  answers['/documents/1'] = json(FIRST)
  answers[versions] = refusal(403, '만료된 공개 링크입니다.')
  await press('Document 1')
  await press('버전 보기')
  await told('링크가 만료되었습니다.')
  expect(screen.queryByRole('dialog')).toBeNull()

  answers[versions] = refusal(500, 'Broken')
  await press('버전 보기')
  await told('Broken')
  expect(screen.getByRole('dialog').textContent).toContain('Broken')
})

it('reads a document once for each time it is opened, and never shows an earlier reading', async () => {
  const { answers, calls } = openLink()
  for (const name of ['Document 1', 'Document 1', 'Document 2']) {
    await press(name)
    await heading(name)
  }
  answers['/documents/1'] = json({ ...FIRST, title: 'Published anew' })
  await press('Document 1')
  await heading('Published anew')
  expect(calls.slice(2).map(([path]) => path)).toEqual([
    '/documents/1',
    '/documents/2',
    '/documents/1',
  ])
})

it('begins to read when the mouse button goes down, once, and not for a finger that may scroll', async () => {
  const { calls } = openLink()
  const row = await screen.findByTitle('Document 1')
  const reads = () => calls.slice(2).map(([path]) => path)
  fireEvent.pointerDown(row, { pointerType: 'touch', button: 0 })
  expect(reads()).toEqual([])
  fireEvent.pointerDown(row, { pointerType: 'mouse', button: 0 })
  expect(reads()).toEqual(['/documents/1'])
  fireEvent.click(row)
  await heading('Document 1')
  fireEvent.pointerDown(row, { pointerType: 'mouse', button: 0 })
  expect(reads()).toEqual(['/documents/1'])
})

const CLOSED = refusal(410, '이 카테고리는 더 이상 공개되지 않습니다.')
const preview = (...path: string[]) =>
  `/category-preview?${path.map((name) => `categoryPath=${name}`).join('&')}`
const inCategory = (...categoryPath: string[]) =>
  json([FIRST, SECOND].map((one) => ({ ...one, categoryPath })))
const rowTitles = () =>
  Array.from(document.querySelectorAll('.app-tree-title'), (title) => title.textContent)

it.each([
  ['Pay', ['Shop', 'Bills'], 2],
  ['Pay', ['Bills'], 1],
  ['Shop', ['Partners', 'Store', 'Pay'], 2],
])(
  'follows the category "%s" to %j at the first press, and goes back to what was before',
  async (name, path, depth) => {
    const moved = json({ baseUrl: 'https://pay.example', categoryHeaders: [], guideContent: '' })
    const { answers, calls } = openLink(
      {},
      {
        '/documents': inCategory('Shop', 'Pay'),
        '/documents/1': json({ ...FIRST, categoryPath: ['Shop', 'Pay'] }),
      },
    )
    await press('Shop')
    await press('Pay')
    await press('Document 1')
    await heading('Document 1')
    const row = await screen.findByRole('button', { name })
    answers['/documents'] = inCategory(...path)
    answers[preview('Shop')] = answers[preview('Shop', 'Pay')] = CLOSED
    answers[preview(...path.slice(0, depth))] = moved
    const { length } = window.history
    fireEvent.click(row)
    await screen.findByText('https://pay.example')
    expect(screen.getByRole('button', { current: 'page' }).textContent).toBe(path[depth - 1])
    expect(rowTitles()).toEqual([...path, 'Document 1', 'Document 2'])
    expect(document.querySelector('.app-tree-toggle[aria-expanded="false"]')).toBeNull()
    expect(calls.filter(([path]) => path === '/documents')).toHaveLength(2)
    expect(window.history.length).toBe(length + 1)
    window.history.go(-2)
    await waitFor(() =>
      expect(screen.getByRole('button', { current: 'page' }).textContent).toBe(path.at(-1)),
    )
  },
)

it('reads the open category again at a press on it', async () => {
  const shared = { baseUrl: 'https://pay.example', categoryHeaders: [], guideContent: '' }
  const { answers, calls } = openLink(
    {},
    { '/documents': inCategory('Pay'), [preview('Pay')]: json(shared) },
  )
  await press('Pay')
  await screen.findByText(shared.baseUrl)
  answers[preview('Pay')] = json({ ...shared, baseUrl: 'https://staging.example' })
  await press('Pay')
  await screen.findByText('https://staging.example')
  expect(calls.filter(([path]) => path === preview('Pay'))).toHaveLength(2)
})

it('says that a category is closed when nothing of it is left, after one more look at the list', async () => {
  const { answers, calls } = openLink(
    {},
    { '/documents': inCategory('Pay'), [preview('Pay')]: CLOSED },
  )
  const row = await screen.findByRole('button', { name: 'Pay' })
  answers['/documents'] = json([])
  fireEvent.click(row)
  await told('이 카테고리는 더 이상 공개되지 않습니다.')
  await act(() => new Promise((resolve) => setTimeout(resolve)))
  expect(calls.filter(([path]) => path === '/documents')).toHaveLength(2)
})

it('shows a document at the place that it names itself, and asks for that once', async () => {
  const { answers, calls } = openLink({}, { '/documents': inCategory('Pay') })
  await press('Pay')
  answers['/documents/1'] = json({ ...FIRST, categoryPath: ['Bills'] })
  answers['/documents'] = inCategory('Bills')
  await press('Document 1')
  await waitFor(() => expect(rowTitles()).toEqual(['Bills', 'Document 1', 'Document 2']))
  answers['/documents/2'] = json({ ...SECOND, categoryPath: ['Newer than the list'] })
  await press('Document 2')
  await heading('Document 2')
  await act(() => new Promise((resolve) => setTimeout(resolve)))
  expect(calls.filter(([path]) => path === '/documents')).toHaveLength(3)
})

it('shows no late answer under another name, and lets none hold up another document', async () => {
  const late: (() => void)[] = []
  const later =
    (answer: Answer): Answer =>
    () =>
      new Promise((resolve) => late.push(() => resolve(answer())))
  const { answers } = openLink(
    {},
    { '/documents/1/version-comparison': later(refusal(403, 'Late')) },
  )
  await press('Document 1')
  await press('버전 보기')
  await screen.findByRole('dialog')
  const choose = (title: string) => fireEvent.click(screen.getByTitle(title))
  answers['/documents/1'] = later(json({ ...FIRST, versionNumber: 7 }))
  choose('Document 2')
  await heading('Document 2')
  choose('Document 1')
  expect(screen.getByRole('heading', { level: 1 }).textContent).toBe('Document 2')
  choose('Document 2')
  await heading('Document 2')

  expect(late).toHaveLength(2)
  await act(async () => {
    for (const answer of late) answer()
    await new Promise((resolve) => setTimeout(resolve))
  })
  expect(screen.getByRole('heading', { level: 1 }).textContent).toBe('Document 2')
  expect(screen.getByText(/공개 버전 v/).textContent).toBe('공개 버전 v1')
  expect(screen.getByRole('button', { name: '버전 보기' }).getAttribute('aria-disabled')).not.toBe(
    'true',
  )
  expect([alerts(), screen.queryByRole('dialog')]).toEqual([[], null])
})

function holdExports() {
  const exports: { readonly signal?: AbortSignal; readonly fail: (failure: Error) => void }[] = []
  vi.mocked(loadAndExportPdf).mockImplementation(
    (_, signal) => new Promise((_, fail) => exports.push({ signal, fail })),
  )
  return exports
}

it('makes one PDF at a time, also while another document is read, and none after the page has gone', async () => {
  const exports = holdExports()
  const { rerender } = openLink()
  await press('Document 1')
  await press('PDF 다운로드')
  await press('Document 2')
  await heading('Document 2')
  await press('PDF 생성 중...')
  expect(exports.map(({ signal }) => signal?.aborted)).toEqual([false])

  exports[0]?.fail(new Error(''))
  await told('PDF를 생성하지 못했습니다.')
  await press('Document 1')
  await heading('Document 1')
  expect(alerts()).toEqual([])

  await press('PDF 다운로드')
  rerender(<ShareLinkRoute token="second" />)
  expect(exports[1]?.signal?.aborted).toBe(true)
  await screen.findByRole('button', { name: 'Document 1' })
})

it('tells over the next document of a PDF that failed while that was read', async () => {
  const exports = holdExports()
  const second = heldAnswer<Response>()
  openLink({}, { '/documents/2': second.answer })
  await press('Document 1')
  await press('PDF 다운로드')
  await press('Document 2')
  await act(async () => exports[0]?.fail(new Error('')))
  second.give(Response.json(SECOND))
  await heading('Document 2')
  await told('PDF를 생성하지 못했습니다.')
})
