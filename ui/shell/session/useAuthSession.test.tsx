import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { CurrentUser } from '../../../contract/api/account.ts'
import { confirmAction } from '../../core/dialogs/decisionQueue.ts'
import { setDemoLayer } from '../../core/http/demoLayer.ts'
import { replaceLocation } from '../../core/routes/history.ts'
import {
  CURRENT_USER_STORAGE_KEY,
  changeCurrentUser,
  readCurrentUser,
} from '../../core/session/currentUser.ts'
import { createDesktopSocialAuthCallbackUrl } from '../../core/session/desktopHandoff.ts'
import { aUser } from '../../core/testing/records.ts'
import {
  heldAnswer,
  NO_NETWORK,
  refusal,
  type StubbedBackend,
  stubBackend,
} from '../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { useAuthSession } from './useAuthSession.ts'

const seoyun: CurrentUser = aUser()
const other: CurrentUser = aUser(2, 'other@example.com')
const ME = 'GET /api/auth/me'

let backend: StubbedBackend
let pendingToken: string | null
/** Of the request that the pending token answers. */
let pendingRequestId: string
let clearHostSession: () => Promise<void>
let onAuthenticated: () => void

beforeEach(() => {
  // The session is checked again after five seconds, however long a busy machine takes.
  vi.useFakeTimers({ toFake: ['Date'] })
  pendingToken = null
  pendingRequestId = ''
  clearHostSession = async () => {}
  onAuthenticated = vi.fn()
  backend = stubBackend({ [ME]: () => ({ ...seoyun }) })
  stubDesktop({
    apiBaseUrl: '',
    getPendingDesktopSocialAuthToken: async () =>
      pendingToken && { token: pendingToken, requestId: pendingRequestId },
    clearPendingDesktopSocialAuthToken: async (token: string) => {
      if (token === pendingToken) pendingToken = null
    },
    onDesktopSocialAuthToken: () => () => {},
    clearDesktopSession: () => clearHostSession(),
  })
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  stubDesktop(null)
  changeCurrentUser(null)
  localStorage.clear()
})

const start = () =>
  renderHook(() =>
    useAuthSession({
      allowDemoSessionRestore: false,
      isDesktopApp: true,
      onAuthenticated,
      shouldSkipExternalSessionRefresh: () => false,
    }),
  ).result

const restored = async () => {
  const session = start()
  await waitFor(() => expect(session.current.hasRestoredSession).toBe(true))
  return session
}

describe('the session at start', () => {
  it('keeps the very record of a user who is confirmed unchanged', async () => {
    changeCurrentUser(seoyun)
    const session = start()
    const before = session.current.currentUser
    await waitFor(() => expect(session.current.hasRestoredSession).toBe(true))
    expect(session.current.currentUser).toBe(before)
  })

  it.each(['nothing', 429, 500, 503, 504])(
    'keeps the user when the backend answers %s, and says nothing',
    async (answer) => {
      changeCurrentUser(seoyun)
      backend.answers[ME] = typeof answer === 'number' ? refusal(answer) : NO_NETWORK
      const session = await restored()
      expect(session.current.currentUser).toEqual(seoyun)
      expect(session.current.notice).toBe('')
    },
  )

  it('brings back whom only the backend remembers, without taking the place for a new sign-in', async () => {
    const session = await restored()
    expect(session.current.currentUser).toEqual(seoyun)
    expect(onAuthenticated).not.toHaveBeenCalled()

    backend.answers['POST /api/auth/login'] = other
    await act(() => session.current.login({ username: other.username, password: 'x' }))
    expect(onAuthenticated).toHaveBeenCalledOnce()
  })

  it('signs out a user whose session has ended, takes back what they were asked, and says so', async () => {
    changeCurrentUser(seoyun)
    const answers = Promise.all([confirmAction('나갈까요?'), confirmAction('삭제할까요?')])
    backend.answers[ME] = refusal(401)
    const session = await restored()
    await waitFor(() => expect(session.current.currentUser).toBeNull())
    expect(session.current.notice).toBe('로그인이 만료되었습니다. 다시 로그인해 주세요.')
    expect(readCurrentUser()).toBeNull()
    expect(await answers).toEqual([false, false])
  })
})

it('follows another window, and no late answer about the user before', async () => {
  changeCurrentUser(seoyun)
  const late = heldAnswer<CurrentUser>()
  backend.answers[ME] = late.answer
  const session = start()
  localStorage.setItem(CURRENT_USER_STORAGE_KEY, JSON.stringify(other))
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key: null })))
  expect(session.current.currentUser).toEqual(other)
  await act(async () => late.give(seoyun))
  await waitFor(() => expect(session.current.hasRestoredSession).toBe(true))
  expect(session.current.currentUser).toEqual(other)
})

it('says nothing about an ended session to a user who signs out', async () => {
  changeCurrentUser(seoyun)
  const session = await restored()
  const clearing = heldAnswer<void>()
  clearHostSession = clearing.answer
  const leaving = session.current.signOut()
  await waitFor(() => expect(session.current.currentUser).toBeNull())
  expect(session.current.notice).toBe('')
  await act(async () => {
    clearing.give()
    await leaving
  })
})

it('looks for the user again on return, at most every five seconds', async () => {
  changeCurrentUser(seoyun)
  const session = await restored()
  const comeBack = () => act(async () => void window.dispatchEvent(new Event('focus')))
  await comeBack()
  expect(backend.countOf(ME)).toBe(1)

  vi.advanceTimersByTime(5000)
  backend.answers[ME] = { ...seoyun, displayName: '한서윤 (운영)' }
  await comeBack()
  await comeBack()
  await waitFor(() => expect(session.current.currentUser?.displayName).toBe('한서윤 (운영)'))
  expect(backend.countOf(ME)).toBe(2)
})

describe('a sign-in token from the browser', () => {
  const exchange = 'POST /api/auth/desktop/exchange'
  beforeEach(() => {
    pendingToken = 'token-1'
    backend.answers[exchange] = other
  })
  const askBrowser = () => {
    const { searchParams } = new URL(createDesktopSocialAuthCallbackUrl())
    pendingRequestId = searchParams.get('desktopAuthRequestId') ?? ''
  }

  it('signs in who asked for it, once', async () => {
    backend.answers[ME] = refusal(401)
    askBrowser()
    const session = await restored()
    await waitFor(() => expect(session.current.currentUser).toEqual(other))
    pendingToken = 'token-1'
    act(() => void window.dispatchEvent(new Event('focus')))
    await waitFor(() => expect(pendingToken).toBeNull())
    expect(backend.countOf(exchange)).toBe(1)
  })

  it('is not tried again with every return once it was refused', async () => {
    backend.answers[ME] = refusal(401)
    backend.answers[exchange] = refusal(400, '만료된 요청입니다.')
    askBrowser()
    const session = await restored()
    await waitFor(() => expect(pendingToken).toBeNull())
    expect(session.current.error).toBe('만료된 요청입니다.')
  })

  it('is taken from the host when its exchange got no answer', async () => {
    backend.answers[ME] = refusal(401)
    backend.answers['POST /api/auth/desktop/handoff/consume'] = { token: 'token-1' }
    backend.answers[exchange] = NO_NETWORK
    pendingToken = null
    askBrowser()
    const session = await restored()
    await waitFor(() => expect(session.current.error).not.toBe(''))

    backend.answers['POST /api/auth/desktop/handoff/consume'] = { token: null }
    backend.answers[exchange] = other
    pendingToken = 'token-1'
    act(() => void window.dispatchEvent(new Event('focus')))
    await waitFor(() => expect(session.current.currentUser).toEqual(other))
  })

  it.each([
    { user: seoyun, error: '' },
    { user: null, error: expect.stringMatching(/^로그인 인증 정보가 만료되었거나/) },
  ])('is dropped when nobody asked for it within ten minutes: $user', async ({ user, error }) => {
    changeCurrentUser(user)
    backend.answers[ME] = user ?? refusal(401)
    askBrowser()
    vi.advanceTimersByTime(600_001)
    const session = await restored()
    await waitFor(() => expect(pendingToken).toBeNull())
    expect(backend.calls).not.toContain(exchange)
    expect(session.current).toMatchObject({ currentUser: user, error })
  })

  it.each(['', 'of-a-stranger'])(
    'that answers request "%s" is dropped, and the own one still waits',
    async (requestId) => {
      backend.answers[ME] = refusal(401)
      askBrowser()
      const ownId = pendingRequestId
      pendingRequestId = requestId
      const session = await restored()
      await waitFor(() => expect(session.current.error).toMatch(/^로그인 인증 정보가 만료되었거나/))
      expect([pendingToken, backend.countOf(exchange)]).toEqual([null, 0])
      expect(session.current.notice).toContain(`확인 코드: ${ownId.slice(0, 4)}`)

      pendingToken = 'token-2'
      pendingRequestId = ownId
      act(() => void window.dispatchEvent(new Event('focus')))
      await waitFor(() => expect(session.current.currentUser).toEqual(other))
    },
  )

  it('takes no place from whoever has signed in here meanwhile', async () => {
    backend.answers[ME] = refusal(401)
    const handoff = heldAnswer<unknown>()
    backend.answers['POST /api/auth/desktop/handoff/consume'] = handoff.answer
    pendingToken = null
    askBrowser()
    const session = await restored()
    backend.answers['POST /api/auth/login'] = seoyun
    await act(() => session.current.login({ username: seoyun.username, password: 'x' }))
    for (const bring of [
      () => window.dispatchEvent(new Event('focus')),
      () => handoff.give({ token: 'token-1' }),
    ]) {
      pendingToken = 'token-1'
      act(() => void bring())
      await waitFor(() => expect(pendingToken).toBeNull())
      expect(session.current.currentUser).toEqual(seoyun)
    }
  })

  it('switches the account when this window asked for it', async () => {
    changeCurrentUser(seoyun)
    askBrowser()
    const session = await restored()
    await waitFor(() => expect(session.current.currentUser).toEqual(other))
  })
})

it('enters the demo without a word to the backend, and stores nobody', async () => {
  const session = await restored()
  const resetDemoStore = vi.fn()
  const createDemoUser = () => ({ ...other, demoMode: true })
  setDemoLayer({ createDemoUser, resetDemoStore, routeDemoRequest: () => ({ handled: false }) })
  const calls = backend.calls.length
  await act(() => session.current.demoLogin())
  expect(session.current.currentUser).toEqual(createDemoUser())
  expect(session.current.notice).toContain('데모로 입장했습니다.')
  expect([window.location.pathname, resetDemoStore.mock.calls.length]).toEqual(['/demo', 1])
  expect([backend.calls.length, localStorage.getItem(CURRENT_USER_STORAGE_KEY)]).toEqual([
    calls,
    null,
  ])
  setDemoLayer(null)
  replaceLocation('/')
})
