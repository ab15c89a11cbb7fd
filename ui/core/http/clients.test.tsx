import { createServer, type IncomingHttpHeaders, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import type { CurrentUser } from '../../../contract/api/account.ts'
import { prepareCall } from './preparedCall.ts'

/** The page of the tests, given by the test runner. */
declare const jsdom: { reconfigure: (settings: { url: string }) => void }

const USER: CurrentUser = { id: 7, username: 'han@a.example', displayName: '한', demoMode: false }
/** Any read, any write, and one of the anonymous visitor. */
const READ = prepareCall('GET /api/workspaces/:workspaceId/documents/search', {
  workspaceId: 3,
  query: { query: 'a' },
})
const WRITE = prepareCall('POST /api/workspaces/invitations/:invitationId/decline', {
  invitationId: 1,
})
const LINK = prepareCall('GET /api/public-links/:token', { token: 'T' })

const CUT = Symbol('the connection breaks within the body')
const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/

const NO_CONNECTION = '네트워크 요청을 완료하지 못했습니다. 서버 연결을 확인해 주세요.'
const CANCELLED = { name: 'AbortError' }

let respond: RequestListener
const server = createServer((request, response) => respond(request, response))

let sendApiRequest: typeof import('./apiClient.ts').sendApiRequest
let sendPublicRequest: typeof import('./publicClient.ts').sendPublicRequest
let currentUser: typeof import('../session/currentUser.ts')
let account: typeof import('../api/account.ts')

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  vi.stubEnv('API_BASE_URL', `http://127.0.0.1:${(server.address() as AddressInfo).port}`)
  ;({ sendApiRequest } = await import('./apiClient.ts'))
  ;({ sendPublicRequest } = await import('./publicClient.ts'))
  currentUser = await import('../session/currentUser.ts')
  account = await import('../api/account.ts')
})

afterAll(() => {
  vi.unstubAllEnvs()
  server.closeAllConnections()
  server.close()
})

beforeEach(() => currentUser.changeCurrentUser(USER))
afterEach(() => {
  Reflect.deleteProperty(window, 'quorvaneDesktop')
  localStorage.clear()
})

interface Answer {
  readonly status?: number
  readonly type?: string
  readonly body?: string | typeof CUT
}

/** Lets the server give one answer to all, and returns the headers it receives. */
function answerWith({ status = 200, type = 'application/json', body = '' }: Answer) {
  const received: IncomingHttpHeaders[] = []
  respond = (request, response) => {
    received.push(request.headers)
    response.writeHead(status, { 'Content-Type': type })
    if (body !== CUT) return response.end(body)
    response.write('{"message": "hal')
    setTimeout(() => response.destroy(), 10)
  }
  return received
}

/** Holds every answer back until it is let go by its path. */
function holdAnswers() {
  const held = new Map<string, (status: number, body: string) => void>()
  respond = ({ url = '' }, response) => {
    held.set(url, (status, body) => {
      response.writeHead(status, { 'Content-Type': 'application/json' })
      response.end(body)
    })
  }
  return async (path: string, status: number, body = '{}') => {
    await expect.poll(() => held.has(path)).toBe(true)
    held.get(path)?.(status, body)
  }
}

function openDesktop(bridge: object = {}) {
  const desktop = {
    isDesktop: true,
    beginApiRead: vi.fn(async () => true),
    cancelApiRead: vi.fn(async () => true),
    clearDesktopSession: vi.fn(async () => true),
    ...bridge,
  }
  Object.defineProperty(window, 'quorvaneDesktop', { configurable: true, value: desktop })
  return desktop
}

function watchAuthState() {
  const users: (CurrentUser | null)[] = []
  const note = (event: CustomEvent<CurrentUser | null>) => users.push(event.detail)
  window.addEventListener(currentUser.AUTH_STATE_CHANGED_EVENT, note)
  return users
}

describe('what is sent', () => {
  it('marks the desktop application and registers its reads', async () => {
    const received = answerWith({ body: '{}' })
    await sendApiRequest(READ)
    const { beginApiRead } = openDesktop()
    await sendApiRequest(READ)
    await sendApiRequest(READ)
    await sendApiRequest(WRITE)

    expect(received.map((headers) => headers['x-quorvane-client'])).toEqual([
      undefined,
      'desktop',
      'desktop',
      'desktop',
    ])
    const ids = received.map((headers) => headers['x-quorvane-read-id'])
    expect(ids).toEqual([
      undefined,
      expect.stringMatching(UUID),
      expect.stringMatching(UUID),
      undefined,
    ])
    expect(beginApiRead.mock.calls).toEqual([[ids[1]], [ids[2]]])
    expect(ids[1]).not.toBe(ids[2])
  })

  it('names the content type of a body, beside the headers of the caller', async () => {
    const received = answerWith({ status: 204 })
    await sendApiRequest(WRITE)
    await sendApiRequest({ ...WRITE, body: '{}', headers: { Authorization: 'Bearer x' } })
    expect(received.map((headers) => [headers['content-type'], headers.authorization])).toEqual([
      [undefined, undefined],
      ['application/json', 'Bearer x'],
    ])
  })

  it('carries a link password of any letters as its UTF-8 bytes', async () => {
    const received = answerWith({ body: '{}' })
    for (const password of ['pass word!', '비밀 é', '', null]) {
      await sendPublicRequest(LINK, password)
    }
    const passwords = received.map((headers) => headers['x-public-link-password'])
    expect(passwords[0]).toBe('pass word!')
    expect(Buffer.from(String(passwords[1]), 'latin1').toString('utf8')).toBe('비밀 é')
    expect(passwords.slice(2)).toEqual([undefined, undefined])
  })
})

describe('a call for a public link', () => {
  afterEach(() => {
    vi.unstubAllGlobals()
    jsdom.reconfigure({ url: 'http://localhost:3000/' })
  })

  it.each([
    ['https://docs.partner.example/public/orders/T', 'https://docs.partner.example'],
    ['https://quorvane.example/pricing', 'http://localhost'],
    ['http://docs.partner.example/public/T', 'http://localhost'],
    ['https://localhost/public/T', 'http://localhost'],
  ])('on the page %s goes to %s', async (page, origin) => {
    jsdom.reconfigure({ url: page })
    const fetched = vi.fn(async (_url: string) => Response.json({}))
    vi.stubGlobal('fetch', fetched)
    await sendPublicRequest(LINK)
    expect(fetched.mock.calls[0]?.[0].replace(/:\d+/, '')).toBe(`${origin}/api/public-links/T`)
  })
})

describe('what comes back', () => {
  it.each<[Answer, unknown]>([
    [{ status: 204 }, undefined],
    [{ status: 202, body: ' \n' }, undefined],
    [{ status: 202, body: '{"a":1}' }, { a: 1 }],
    [{ body: '[null]' }, [null]],
  ])('%j gives %j', async (answer, value) => {
    answerWith(answer)
    expect(await sendApiRequest(READ)).toEqual(value)
  })

  it.each<[Answer, object]>([
    [
      { status: 409, body: '{"message":"이미 있습니다.","code":"TAKEN"}' },
      { message: '이미 있습니다.', status: 409, path: READ.path, code: 'TAKEN' },
    ],
    [
      { status: 400, type: 'application/problem+json', body: '{"title":"T","detail":"D"}' },
      { message: 'D', code: null },
    ],
    [{ status: 500, type: 'text/plain', body: ' 멈춤 ' }, { message: '멈춤' }],
    [{ status: 502, type: 'text/html', body: '<h1>Bad' }, { message: '요청 실패 (502)' }],
    [{ status: 500, type: 'text/plain' }, { message: '요청 실패 (500)' }],
    [{ status: 500 }, { message: '요청 실패 (500)', status: 500 }],
    [{ status: 500, body: '{"mess' }, { message: '요청 실패 (500)' }],
    [{ status: 500, body: 'null' }, { message: '요청 실패 (500)' }],
    [
      { status: 500, body: CUT },
      { message: '요청 실패 (500)', status: 500 },
    ],
    [{ body: CUT }, { message: NO_CONNECTION, status: 0 }],
    [
      { status: 404, body: '{"message":"없는 문서","code":"NOT_FOUND"}' },
      { message: '없는 문서', status: 404 },
    ],
    // Not the backend's word about the target.
    [{ status: 404, body: '{"message":"Not Found","code":"NOT_FOUND"}' }, { status: 502 }],
    [
      { status: 403, type: 'text/html', body: '<h1>Bad' },
      { message: '요청 실패 (403)', status: 502 },
    ],
    [
      { status: 410, type: 'text/plain', body: 'Gone' },
      { message: 'Gone', status: 502 },
    ],
  ])('%j fails with %j', async (answer, error) => {
    answerWith(answer)
    await expect(sendApiRequest(READ)).rejects.toMatchObject({ name: 'ApiError', ...error })
  })

  it.each([
    ['{"message":"NOT found"}', '받은 문서 기능을 찾지 못했습니다.'],
    ['{"message":"No endpoint GET"}', '받은 문서 기능을 찾지 못했습니다.'],
    ['{"message":"문서를 찾을 수 없습니다."}', '문서를 찾을 수 없습니다.'],
  ])('%s from an older backend says "%s"', async (body, message) => {
    answerWith({ status: 404, body })
    const read = prepareCall('GET /api/received-shared-documents', {})
    await expect(sendApiRequest(read)).rejects.toThrow(message)
  })

  it('fails with the network text when no answer comes', async () => {
    respond = (request) => request.destroy()
    for (const send of [sendApiRequest, sendPublicRequest]) {
      await expect(send(LINK)).rejects.toMatchObject({ message: NO_CONNECTION, status: 0 })
    }
  })
})

describe('a refused call', () => {
  it.each(['{"message":"만료"}', ''])('signs out on 401 with the body %j', async (body) => {
    const users = watchAuthState()
    const { clearDesktopSession } = openDesktop()
    answerWith({ status: 401, body })
    await expect(sendApiRequest(READ)).rejects.toMatchObject({ status: 401 })
    expect(currentUser.readCurrentUser()).toBeNull()
    expect(users).toEqual([null])
    expect(clearDesktopSession.mock.calls).toEqual([['refused']])
  })

  it('is no sign-out by the user, which the host hears of as such', async () => {
    const { clearDesktopSession } = openDesktop()
    answerWith({ status: 204 })
    await account.logout()
    expect(clearDesktopSession.mock.calls).toEqual([['signed-out']])
  })

  it('keeps the user on 403, and on any refusal of a public link', async () => {
    answerWith({ status: 403, body: '{"code":"FORBIDDEN"}' })
    await expect(sendApiRequest(READ)).rejects.toMatchObject({ status: 403 })
    answerWith({ status: 401 })
    await expect(sendPublicRequest(LINK)).rejects.toMatchObject({ status: 401 })
    expect(currentUser.readCurrentUser()).toEqual(USER)
  })

  it('does not undo a sign-in that came after it', async () => {
    const { clearDesktopSession } = openDesktop()
    const answer = holdAnswers()
    const old = sendApiRequest(READ)
    const signIn = account.login({ username: 'kim@a.example', password: 'x' })
    await answer('/api/auth/login', 200, JSON.stringify({ ...USER, id: 8 }))
    await signIn
    await answer(READ.path, 401)
    await expect(old).rejects.toMatchObject({ status: 401 })
    expect(currentUser.readCurrentUser()?.id).toBe(8)
    expect(clearDesktopSession).not.toHaveBeenCalled()
  })

  it('leaves the cookies alone while somebody signs in', async () => {
    const { clearDesktopSession } = openDesktop()
    const answer = holdAnswers()
    const old = sendApiRequest(READ)
    const signIn = account.login({ username: 'kim@a.example', password: 'x' })
    await answer(READ.path, 401)
    await expect(old).rejects.toMatchObject({ status: 401 })
    await answer('/api/auth/login', 200, JSON.stringify({ ...USER, id: 8 }))
    await signIn
    expect(currentUser.readCurrentUser()?.id).toBe(8)
    expect(clearDesktopSession).not.toHaveBeenCalled()
  })

  it('makes the next sign-in wait until the old cookies are gone', async () => {
    let cleared = () => {}
    openDesktop({ clearDesktopSession: () => new Promise<void>((done) => (cleared = done)) })
    answerWith({ status: 401 })
    await expect(sendApiRequest(READ)).rejects.toMatchObject({ status: 401 })

    const received = answerWith({ body: JSON.stringify(USER) })
    const signIn = account.login({ username: 'han@a.example', password: 'x' })
    await new Promise((resolve) => setTimeout(resolve, 30))
    expect(received).toHaveLength(0)
    cleared()
    expect(await signIn).toEqual(USER)
  })
})

describe('a write that is never answered', () => {
  const endAfter = AbortSignal.timeout
  let limits: number[]

  beforeEach(() => {
    limits = []
    vi.spyOn(AbortSignal, 'timeout').mockImplementation((limit) => {
      limits.push(limit)
      return endAfter(20)
    })
    respond = () => {}
  })
  afterEach(() => void vi.restoreAllMocks())

  it('ends like a lost connection, later for what takes long to send', async () => {
    const save = (displayName: string) => account.updateCurrentUserProfile({ displayName })
    await expect(save('')).rejects.toMatchObject({ message: NO_CONNECTION, status: 0 })
    await expect(save('가'.repeat(500_000))).rejects.toMatchObject({ status: 0 })
    expect(limits).toEqual([120_000, 150_000])
  })

  it('holds nobody up who signs out', async () => {
    await expect(account.logout()).rejects.toMatchObject({ status: 0 })
    expect(Math.min(...limits)).toBe(5000)
    expect(currentUser.readCurrentUser()).toBeNull()
  })
})

describe('a cancelled read of the desktop application', () => {
  it('is never sent when it is cancelled before the host knows it', async () => {
    const received = answerWith({ body: '{}' })
    const caller = new AbortController()
    const { cancelApiRead, beginApiRead } = openDesktop({
      beginApiRead: vi.fn(async () => {
        await new Promise((resolve) => setTimeout(resolve, 30))
        caller.abort()
      }),
    })
    await expect(sendApiRequest({ ...READ, signal: caller.signal })).rejects.toMatchObject(
      CANCELLED,
    )
    expect(cancelApiRead.mock.calls).toEqual(beginApiRead.mock.calls)
    // A write of the test before may arrive only now.
    expect(received.filter((headers) => headers['x-quorvane-read-id'])).toEqual([])
  })

  it('is stopped by the host while it waits, but not after its answer', async () => {
    const { cancelApiRead } = openDesktop()
    const done = new AbortController()
    answerWith({ body: '{}' })
    await sendApiRequest({ ...READ, signal: done.signal })
    done.abort()
    expect(cancelApiRead).not.toHaveBeenCalled()

    const waiting = new AbortController()
    respond = () => waiting.abort()
    await expect(sendApiRequest({ ...READ, signal: waiting.signal })).rejects.toMatchObject(
      CANCELLED,
    )
    expect(cancelApiRead).toHaveBeenCalled()
  })

  it('tells a time limit of the host from a cancellation', async () => {
    openDesktop()
    answerWith({ status: 499 })
    await expect(sendApiRequest(READ)).rejects.toMatchObject({
      name: 'TimeoutError',
      message: '조회 시간이 초과되었습니다. 다시 시도해 주세요.',
    })
  })
})
