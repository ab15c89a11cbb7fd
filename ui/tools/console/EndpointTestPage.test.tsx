import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { OpenRequest } from '../../core/screens/place.tsx'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer } from '../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { asking, TestPlace, targetKeysOf } from '../../core/testing/TestPlace.tsx'
import { EndpointTestPage } from './EndpointTestPage.tsx'
import type { EndpointRequestRecord } from './requests/records.ts'
import { aRequest, aRow } from './testing.ts'
import type { ConsoleInputs } from './useFrameWishes.ts'

// The editor library measures text, which only a browser can.
vi.mock('../../core/codeEditor/CodeView.tsx', () => ({
  CodeView: ({ text }: { text: string }) => <pre>{text}</pre>,
}))
vi.mock('../jsonEditor/JsonEditorSurface.tsx', () => ({ JsonEditorSurface: () => null }))

const KEY = 'lumidrift-endpoint-tests:7'
const RESULT = { statusCode: 404, statusText: 'Lost', durationMs: 5, headers: [], body: 'nothing' }
const SEED: EndpointTestSeed = {
  title: '주문 조회',
  documentId: 12,
  label: '주문 조회 v2',
  categoryPath: ['주문', '조회'],
  method: 'GET',
  baseUrl: 'https://shop.test',
  pathTemplate: '/orders/{id}',
  pathParams: [{ key: 'id', value: '7', description: '' }],
  queryParams: [{ key: 'optional', value: '', description: '' }],
  headers: [],
  bodyFormat: 'NONE',
  body: '',
}
const execute = vi.fn()

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  stubDesktop({ executeEndpointTest: execute.mockReset() })
})
afterEach(() => {
  cleanup()
  stubDesktop(null)
  vi.unstubAllGlobals()
})

/** With the requests "First", which is selected, and "Second". */
async function openConsole(
  first: Partial<EndpointRequestRecord> = {},
  request: OpenRequest | null = null,
) {
  const requests = [
    aRequest({ id: 'a', title: 'First', ...first }),
    aRequest({ id: 'b', title: 'Second' }),
  ]
  localStorage.setItem(KEY, JSON.stringify(requests))
  localStorage.setItem('lumidrift-endpoint-tests-active:7', 'a')
  const onIncomingSeedConsumed = vi.fn()
  const onShown = vi.fn()
  const context = { user: aUser(), workspace: aWorkspace(7), navigate: vi.fn() }
  const page = (asked: OpenRequest | null, inputs: Partial<ConsoleInputs> = {}) => (
    <StrictMode>
      <ScreenContext value={context}>
        <TestPlace request={asked} onShown={onShown}>
          <EndpointTestPage
            {...{ incomingSeed: null, incomingSeedWorkspaceId: 7, incomingSeedKey: 0 }}
            {...{ onIncomingSeedConsumed, ...inputs }}
          />
        </TestPlace>
      </ScreenContext>
    </StrictMode>
  )
  const { rerender } = await act(async () => render(page(request)))
  await screen.findByLabelText('요청 이름')
  return {
    onIncomingSeedConsumed,
    onShown,
    wish: (inputs: Partial<ConsoleInputs>) => act(async () => rerender(page(null, inputs))),
    ask: (asked: OpenRequest) => act(async () => rerender(page(asked))),
  }
}

const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label)
const enter = (label: string, value: string) =>
  fireEvent.change(field(label), { target: { value } })
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name })
const press = (name: string | RegExp) => act(async () => button(name).click())

function storedAfterLeaving(): EndpointRequestRecord[] {
  cleanup()
  return JSON.parse(localStorage.getItem(KEY) ?? '')
}

it('keeps a typed address until the field is left, and one it cannot use also then', async () => {
  await openConsole({ queryParams: [aRow('debug', '1', false)] })
  const address = 'https://shop.test/v1?page'
  for (let length = 0; length <= address.length; length++) {
    enter('요청 URL', address.slice(0, length))
    expect(field('요청 URL').value).toBe(address.slice(0, length))
  }
  fireEvent.blur(field('요청 URL'))
  expect(field('요청 URL').value).toBe(`${address}=`)
  expect(screen.getAllByLabelText('쿼리 파라미터 키')).toHaveLength(2)

  enter('요청 URL', 'https://a b')
  fireEvent.blur(field('요청 URL'))
  expect([field('요청 URL').value, button('보내기').disabled]).toEqual(['https://a b', true])
  screen.getByText('실행 가능한 URL이 필요합니다.')
})

it.each(['http://kim:1234@a.test/x', 'curl https://a.test?key=1234'])(
  'stores nothing of %s, not even what was typed first',
  async (typed) => {
    await openConsole()
    for (let length = 1; length <= typed.length; length++) {
      enter('요청 URL', typed.slice(0, length))
    }
    fireEvent.blur(field('요청 URL'))
    expect([field('요청 URL').value, button('보내기').disabled]).toEqual([typed, true])
    expect(storedAfterLeaving()[0]).toMatchObject({
      baseUrl: 'https://shop.test',
      pathTemplate: '',
      queryParams: [],
    })
  },
)

it('keeps an address that was sent, whatever is typed after it', async () => {
  execute.mockResolvedValue(RESULT)
  await openConsole()
  enter('요청 URL', 'https://a.test/x')
  await press('보내기')
  enter('요청 URL', 'curl https://b.test')
  expect(storedAfterLeaving()[0]).toMatchObject({ baseUrl: 'https://a.test', pathTemplate: '/x' })
})

it('refuses a broken JSON body only while that would be sent', async () => {
  await openConsole({ method: 'POST', bodyFormat: 'JSON', body: '{' })
  screen.getByText('JSON 본문을 확인해 주세요.')
  expect(button('보내기').disabled).toBe(true)
  enter('HTTP 메서드', 'GET')
  screen.getByRole('tab', { name: 'Body 본문 없음' })
  expect(button('보내기').disabled).toBe(false)
  expect(storedAfterLeaving()[0]?.body).toBe('{')
})

it('notes a late answer in its request as that is by then, and shows it under no other', async () => {
  const { answer, give } = heldAnswer()
  execute.mockImplementation(answer)
  await openConsole()
  await press('보내기')
  enter('요청 이름', 'Typed meanwhile')
  await press(/Second/)
  await act(async () => give(RESULT))
  await screen.findByText('응답 대기')
  expect(storedAfterLeaving()).toMatchObject([
    { title: 'Typed meanwhile', lastStatusCode: 404 },
    { lastStatusCode: null },
  ])
})

it('shows a failure above the answer from before', async () => {
  const body = 'x'.repeat(1023)
  execute.mockResolvedValueOnce({ ...RESULT, body }).mockRejectedValueOnce(new Error('No route'))
  await openConsole()
  await press('보내기')
  await screen.findByText('404 Lost')
  await press('보내기')
  expect((await screen.findByRole('alert')).textContent).toBe('No route')
  screen.getByText(body)
  screen.getByText('1023 B')
})

it.each([
  ['the parameters', /Params/, []],
  ['the headers as a text', /^Headers 2/, ['Bulk Edit']],
])(
  'leads once from %s to the header that cannot be sent, and marks it until it is put right',
  async (_, place, presses) => {
    execute.mockRejectedValue(new Error('요청 헤더 형식이 올바르지 않습니다.'))
    await openConsole({
      headers: [aRow('X-Note', 'a'), aRow('X-Name', '한'), aRow('X Off', '', false)],
    })
    fireEvent.click(screen.getByRole('tab', { name: place }))
    for (const name of [...presses, '보내기']) await press(name)
    const wrong = screen.getByDisplayValue('한')
    expect(document.activeElement).toBe(wrong)
    expect([...document.querySelectorAll('[aria-invalid=true]')]).toEqual([wrong])

    fireEvent.click(screen.getByRole('tab', { name: /Params/ }))
    const tab = screen.getByRole('tab', { name: 'Headers 2' })
    tab.focus()
    fireEvent.click(tab)
    expect(document.activeElement).toBe(tab)
    fireEvent.change(screen.getByDisplayValue('한'), { target: { value: 'Han' } })
    expect(document.querySelector('[aria-invalid=true]')).toBeNull()
  },
)

it('sends and keeps what stands in the bulk editor, however that is closed', async () => {
  execute.mockResolvedValue(RESULT)
  await openConsole({ headers: [aRow('X-Note', 'a')] })
  fireEvent.click(screen.getByRole('tab', { name: 'Headers 1' }))
  await press('Bulk Edit')
  enter('요청 헤더 Bulk Edit', 'X-Note: b\nX-Te')
  enter('요청 헤더 Bulk Edit', 'X-Note: b\nX-Team: ops\n')
  expect(field('요청 헤더 Bulk Edit').value).toBe('X-Note: b\nX-Team: ops\n')
  await press('보내기')
  expect(execute.mock.lastCall?.[0].headers).toEqual([
    { key: 'X-Note', value: 'b' },
    { key: 'X-Team', value: 'ops' },
  ])

  for (const name of [/Params/, 'Headers 2']) fireEvent.click(screen.getByRole('tab', { name }))
  await press('Bulk Edit')
  enter('요청 헤더 Bulk Edit', '')
  await press('취소')
  for (const value of ['X-Note', 'b', 'X-Team', 'ops']) screen.getByDisplayValue(value)
})

it('reads anew what the address has changed below the bulk editor', async () => {
  await openConsole()
  await press('Bulk Edit')
  enter('쿼리 파라미터 Bulk Edit', 'a:1')
  enter('요청 URL', 'https://shop.test/orders?a=1&b=2')
  expect(field('쿼리 파라미터 Bulk Edit').value).toBe('a:1\nb:2')
})

it('takes a document once, and shows its row whatever was searched', async () => {
  const { wish, onIncomingSeedConsumed } = await openConsole()
  await wish({ incomingSeed: SEED, incomingSeedKey: 4, incomingSeedWorkspaceId: 8 })
  enter('요청명, URL, 메서드 검색', 'Second')
  await press('수동 2')
  await wish({ incomingSeed: SEED, incomingSeedKey: 5 })
  await wish({ incomingSeed: { ...SEED }, incomingSeedKey: 5 })
  expect(document.activeElement).toBe(button(/^GET\s*주문 조회$/))
  expect(field('요청 URL').value).toBe('https://shop.test/orders/7')
  expect(onIncomingSeedConsumed).toHaveBeenCalledOnce()
  expect(storedAfterLeaving().map(({ id }) => id)).toEqual(['request-seed-7-5', 'a', 'b'])
})

it('sends a parameter or a header without a sample only once a value is typed', async () => {
  execute.mockResolvedValue(RESULT)
  const { wish } = await openConsole()
  const headers = [{ key: 'X-Team', value: '', description: '' }]
  await wish({
    incomingSeed: { ...SEED, pathTemplate: '/orders/{id}/', headers },
    incomingSeedKey: 5,
  })
  await press('보내기')
  act(() => field('쿼리 파라미터 값').focus())
  enter('쿼리 파라미터 값', '2')
  act(() => field('쿼리 파라미터 키').focus())
  act(() => field('쿼리 파라미터 값').focus())
  enter('쿼리 파라미터 값', '')
  expect(field('사용').checked).toBe(false)
  enter('쿼리 파라미터 값', '3')
  const tabs = screen.getByRole('tablist', { name: '요청' })
  fireEvent.click(within(tabs).getByRole('tab', { name: 'Headers 0' }))
  act(() => field('요청 헤더 값').focus())
  enter('요청 헤더 값', 'ops')
  await press('보내기')
  expect(execute.mock.calls).toMatchObject([
    [{ url: 'https://shop.test/orders/7/', headers: [] }],
    [{ url: 'https://shop.test/orders/7/?optional=3', headers: [{ key: 'X-Team', value: 'ops' }] }],
  ])
})

it.each<[string, Partial<EndpointRequestRecord>, string[]]>([
  ['follows its format', {}, ['application/json', 'application/xml', '']],
  [
    'follows its format from that of a document',
    { bodyFormat: 'JSON', headers: [aRow('Content-Type', 'application/json')] },
    ['application/json', 'application/xml', ''],
  ],
  [
    'is the one that somebody typed',
    { headers: [aRow('content-type', 'text/json')] },
    ['text/json', 'text/json', 'text/json'],
  ],
  [
    'comes beside one that is off',
    { headers: [aRow('Content-Type', 'text/json', false)] },
    ['application/json', 'application/xml', ''],
  ],
])('the type of a body %s', async (_, values, expected) => {
  execute.mockResolvedValue(RESULT)
  await openConsole({ method: 'POST', ...values })
  fireEvent.click(screen.getByRole('tab', { name: /^Body ./ }))
  for (const format of ['JSON', 'XML', 'NONE']) {
    enter('요청 본문 포맷', format)
    await press('보내기')
  }
  const types = execute.mock.calls.map(([{ headers }]) => headers[0]?.value ?? '')
  expect(types).toEqual(expected)
})

it('reopens recent work once, and stays as it is for a request that is gone', async () => {
  const { ask, onShown } = await openConsole({}, asking({ requestId: 'b' }))
  expect([...new Set(targetKeysOf(onShown))]).toEqual(['request:b'])
  await press(/First/)
  enter('요청 이름', ' ')
  await ask(asking({ requestId: 'gone' }, 2))
  expect(button(/API 요청$/).getAttribute('aria-current')).toBe('page')
})

it('selects the first request that is left, and goes from none to the address of a new one', async () => {
  await openConsole()
  for (const title of [/First/, /Second/]) {
    expect(field('요청 이름').value).toMatch(title)
    act(() => button(title).focus())
    await press('요청 삭제')
    expect(field('요청 이름').value).toMatch(title)
    await act(async () => resolveDecision(getCurrentDecision()?.id ?? 0, true))
  }
  screen.getByText('아직 저장된 테스트 요청이 없습니다.')
  await press(/^수동 요청 만들기/)
  expect(document.activeElement).toBe(field('요청 URL'))
})

it('says when it could not save', async () => {
  await openConsole({ method: 'POST', bodyFormat: 'XML' })
  fireEvent.click(screen.getByRole('tab', { name: 'Body XML' }))
  enter('요청 본문', 'x'.repeat(4_000_000))
  fireEvent(window, new Event('pagehide'))
  screen.getByText('저장되지 않음')
})

it('keeps the place of the splitter within its bounds', async () => {
  const key = 'lumidrift-endpoint-tests-layout-v2:7'
  localStorage.setItem(key, '90')
  await openConsole()
  const places = ['ArrowUp', 'ArrowDown', 'ArrowDown', 'Home'].map((name) => {
    fireEvent.keyDown(field('요청과 응답 영역 크기 조절'), { key: name })
    return localStorage.getItem(key)
  })
  expect(places).toEqual(['70', '72', '72', '32'])
})

it('follows a change to English in every text and name', async () => {
  execute.mockResolvedValue(RESULT)
  await openConsole({ method: 'POST', headers: [aRow('Accept', '')] })
  await press('보내기')
  stubDesktop(null)
  await act(async () => setAppLanguage('en'))
  onTestFinished(() => setAppLanguage('ko'))
  for (const tab of screen.getAllByRole('tab')) {
    fireEvent.click(tab)
    expect(document.body.innerHTML.match(/[가-힣]+/g)).toBeNull()
  }
})
