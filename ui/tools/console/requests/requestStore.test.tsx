import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { writeStoredText } from '../../../core/storage.ts'
import { stubDesktop } from '../../../core/testing/stubDesktop.ts'
import { aRequest, aRow } from '../testing.ts'
import { openRequestStore, type RequestStore } from './requestStore.ts'

const KEY = 'lumidrift-endpoint-tests:7'
const storedText = () => localStorage.getItem(KEY) ?? ''
const valuesOf = (store: RequestStore) =>
  store
    .read()
    .requests.flatMap((one) => [...one.headers, ...one.queryParams].map((row) => row.value))

async function openWith(stored: unknown, userId = 1) {
  localStorage.setItem(KEY, JSON.stringify(stored))
  return await open(userId)
}

async function open(userId = 1) {
  const store = await openRequestStore(userId, 7)
  store.flush()
  return store
}

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
  stubDesktop({
    sealText: async (text: string) => btoa(text),
    openSealedText: async (text: string) => atob(text),
  })
})
afterEach(() => {
  vi.useRealTimers()
  stubDesktop(null)
})

describe('reading', () => {
  test('keeps what can be used, gives every item its own id and writes that back', async () => {
    const damaged = { title: ' ', method: 'HEAD', bodyFormat: 'FORM', categoryPath: [' a ', '', 1] }
    const headers = [{ id: 'h' }, { id: 'h' }, 5]
    localStorage.setItem('lumidrift-endpoint-tests-active:7', 'gone')
    const { requests, selectedId } = (await openWith([{ ...damaged, headers }, 5, null])).read()
    expect(requests).toMatchObject([
      { title: '저장된 요청', method: 'GET', bodyFormat: 'NONE', categoryPath: ['a'] },
    ])
    expect(new Set(requests[0]?.headers.map(({ id }) => id)).size).toBe(2)
    expect([JSON.parse(storedText()), selectedId]).toEqual([requests, null])
  })

  test.each([
    [{ mode: 'BEARER', bearerToken: ' t ' }, ['Bearer t']],
    [{ mode: 'BASIC', basicUsername: 'é', basicPassword: ' ' }, ['Basic 6Tog']],
    [{ mode: 'BASIC', basicUsername: 'a', basicPassword: '한' }, ['Basic YTrtlZw=']],
    [{ mode: 'BASIC', basicUsername: ' ', basicPassword: 'p' }, ['old']],
    [{ mode: 'API_KEY', apiKeyName: 'k', apiKeyValue: 'v', apiKeyLocation: 'QUERY' }, ['old', 'v']],
    [{ mode: 'API_KEY', apiKeyName: 'AUTHORIZATION', apiKeyValue: 'v' }, ['v']],
  ])('folds the older credentials %j into rows', async (auth, values) => {
    const store = await openWith([{ auth, headers: [aRow('authorization', 'old', false)] }])
    expect(valuesOf(store)).toEqual(values)
    expect(storedText()).not.toContain('"auth"')
  })

  test('puts an unreadable list aside before it writes another', async () => {
    localStorage.setItem(KEY, '[{"title":"half')
    await open()
    expect([storedText(), Object.values(localStorage).includes('[{"title":"half')]).toEqual([
      '[]',
      true,
    ])
  })
})

describe('writing', () => {
  test('waits until typing pauses', async () => {
    const store = await openWith([aRequest({ id: 'a' })])
    store.change('a', () => ({ title: 'typed' }))
    await vi.advanceTimersByTimeAsync(100)
    expect(storedText()).not.toContain('typed')
    await vi.runAllTimersAsync()
    expect(storedText()).toContain('typed')
  })

  test.each([
    ['a list that would take the room of the others', 0, 4_000_000],
    ['lists that would do so together', 4_300_000, 650_000],
  ])('tells of %s, and goes on', async (_, taken, length) => {
    const store = await openWith([aRequest({ id: 'a' })])
    localStorage.setItem('other', 'x'.repeat(taken))
    store.change('a', () => ({ body: 'x'.repeat(length) }))
    store.flush()
    expect([store.read().isSaved, store.read().requests[0]?.body.length]).toEqual([false, length])
    expect(writeStoredText('recent work', 'x'.repeat(100_000))).toBe(true)
    store.change('a', () => ({ body: '' }))
    store.flush()
    expect(store.read().isSaved).toBe(true)
  })

  test('leaves out an address with a password', async () => {
    await openWith([
      aRequest({ id: 'a', baseUrl: 'https://kim:SECRET@a.test', pathTemplate: '/orders' }),
      aRequest({ id: 'b', baseUrl: 'https://a.test', pathTemplate: '//kim:SECRET@a.test' }),
    ])
    expect(JSON.parse(storedText())).toMatchObject([
      { baseUrl: '', pathTemplate: '/orders' },
      { baseUrl: 'https://a.test', pathTemplate: '' },
    ])
  })

  test('tells of a list that the browser refuses', async () => {
    const store = await openWith([aRequest({ id: 'a' })])
    const refusal = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('Full', 'QuotaExceededError')
    })
    store.change('a', () => ({ title: 'typed' }))
    store.flush()
    refusal.mockRestore()
    expect([store.read().isSaved, store.read().requests[0]?.title]).toEqual([false, 'typed'])
  })
})

describe('secrets', () => {
  const withSecrets = () =>
    aRequest({
      id: 'a',
      headers: [aRow('Authorization', 'SECRET-1'), aRow('Accept', 'json')],
      queryParams: [aRow('password', 'SECRET-2', false)],
    })

  test('are sealed at the first write, and open only for who typed them', async () => {
    await openWith([withSecrets()])
    expect(storedText()).not.toContain('SECRET')
    const colleague = await open(2)
    expect(valuesOf(colleague)).toEqual(['', 'json', ''])
    colleague.change('a', ({ queryParams }) => ({
      queryParams: queryParams.map((row) => ({ ...row, value: 'SECRET-3' })),
    }))
    await vi.runAllTimersAsync()
    expect(valuesOf(await open(1))).toEqual(['SECRET-1', 'json', ''])
    expect(valuesOf(await open(2))).toEqual(['', 'json', 'SECRET-3'])
  })

  test('follow a write that was sooner than the host', async () => {
    const store = await open()
    store.add(withSecrets())
    store.flush()
    expect(storedText()).not.toContain('SECRET')
    await vi.runAllTimersAsync()
    expect(storedText()).toContain(btoa('SECRET-1'))
  })

  test('last as long as the window where nothing can be sealed', async () => {
    stubDesktop(null)
    const { losingSecrets } = (await openWith([withSecrets(), aRequest({ id: 'b' })])).read()
    expect(losingSecrets).toEqual(['a'])
    expect(storedText()).not.toMatch(/SECRET|sealed/)
    expect(valuesOf(await open(2))).toEqual(['', 'json', ''])
    expect(valuesOf(await open(1))).toEqual(['SECRET-1', 'json', 'SECRET-2'])
  })
})

describe('a body', () => {
  const SECRET_BODY = '{"user":"kim","password":"SECRET-1"}'
  const withBody = (body: string) => aRequest({ id: 'a', bodyFormat: 'JSON', body })
  const bodyOf = (store: RequestStore) => store.read().requests[0]?.body

  test.each([
    [SECRET_BODY, true],
    ['{"a":[{"accessToken" : "S', true],
    ['{ apiKey: "S" }', true],
    ['{"sent":"{\\"client_secret\\":\\"S\\"}"}', true],
    ['<a><w:UserPassword t="1">S</w:UserPassword></a>', true],
    ['<a token = "S"/>', true],
    ['user=kim&user%5Bpassword%5D=S', true],
    ['{"grant":"password","note":"a secret, and no token"}', false],
    ['<a>password</a>', false],
  ])('%s is stored sealed: %s', async (body, isSealed) => {
    await openWith([withBody(body)])
    const [stored] = JSON.parse(storedText())
    expect([stored.body, stored.sealedBody]).toEqual(
      isSealed ? ['', { userId: 1, text: btoa(body) }] : [body, undefined],
    )
    expect(bodyOf(await open(1))).toBe(body)
  })

  test('with a secret opens only for who typed it, and outlasts the visit of a colleague', async () => {
    await openWith([withBody(SECRET_BODY)])
    const colleague = await open(2)
    expect(bodyOf(colleague)).toBe('')
    colleague.change('a', () => ({ title: 'seen' }))
    await vi.runAllTimersAsync()
    expect(bodyOf(await open(1))).toBe(SECRET_BODY)
  })

  test('is sealed when typing pauses; a window that closes before keeps the text from then', async () => {
    const sealText = vi.fn(async (text: string) => btoa(text))
    stubDesktop({ sealText, openSealedText: async (text: string) => atob(text) })
    const store = await openWith([{ ...withBody(''), id: 'typed' }])
    for (const length of [20, 30, 36]) {
      store.change('typed', () => ({ body: SECRET_BODY.slice(0, length) }))
      await vi.advanceTimersByTimeAsync(100)
    }
    expect(sealText).not.toHaveBeenCalled()
    await vi.runAllTimersAsync()
    expect(sealText.mock.calls).toEqual([[SECRET_BODY]])

    sealText.mockReturnValue(new Promise(() => {}))
    store.change('typed', () => ({ body: `${SECRET_BODY} ` }))
    store.flush()
    expect(JSON.parse(storedText())[0].sealedBody.text).toBe(btoa(SECRET_BODY))
  })

  test('that has just got a secret keeps its text from before until that is sealed', async () => {
    const store = await openWith([withBody('{"user":"kim"}')])
    store.change('a', () => ({ body: SECRET_BODY }))
    store.flush()
    expect(JSON.parse(storedText())[0].body).toBe('{"user":"kim"}')
    await vi.runAllTimersAsync()
    expect(storedText()).not.toContain('kim')
  })

  test('that the host does not seal lasts as long as the window', async () => {
    stubDesktop({ sealText: async () => null, openSealedText: async () => null })
    const store = await openWith([withBody('{}')])
    const changeBody = async (body: string) => {
      store.change('a', () => ({ body }))
      await vi.runAllTimersAsync()
      return store.read().losingSecrets
    }
    expect(await changeBody(SECRET_BODY)).toEqual(['a'])
    expect(storedText()).not.toMatch(/SECRET|sealed/)
    expect([bodyOf(await open(1)), bodyOf(await open(2))]).toEqual([SECRET_BODY, ''])
    expect(await changeBody('{"user":"kim"}')).toEqual([])
  })
})
