import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { CurrentUser } from '../../../contract/api/account.ts'
import { createDesktopSocialAuthCallbackUrl } from '../../core/session/desktopHandoff.ts'
import { getStoredCurrentUser, setStoredCurrentUser } from '../../core/session/storedUser.ts'
import { useAuthSession } from './useAuthSession.ts'

const seoyun: CurrentUser = {
  id: 1,
  username: 'seoyun@example.com',
  displayName: '한서윤',
  demoMode: false,
}
const other: CurrentUser = { ...seoyun, id: 2, username: 'other@example.com' }

type Answer = { readonly status: number; readonly body?: unknown } | 'no network'
let answers: Record<string, Answer>
let calls: string[]
let pendingToken: string | null

beforeEach(() => {
  calls = []
  pendingToken = null
  answers = { '/api/auth/me': { status: 200, body: { ...seoyun } } }
  vi.stubGlobal('fetch', async (input: RequestInfo | URL) => {
    const path = new URL(String(input instanceof Request ? input.url : input), 'http://localhost')
      .pathname
    calls.push(path)
    const answer = answers[path] ?? { status: 404, body: {} }
    if (answer === 'no network') throw new TypeError('Failed to fetch')
    return new Response(answer.status === 204 ? null : JSON.stringify(answer.body ?? {}), {
      status: answer.status,
      headers: { 'content-type': 'application/json' },
    })
  })
  vi.stubGlobal('quorvaneDesktop', {
    isDesktop: true,
    apiBaseUrl: '',
    appBaseUrl: '',
    getPendingDesktopSocialAuthToken: async () => pendingToken,
    clearPendingDesktopSocialAuthToken: async (token: string) => {
      if (token === pendingToken) pendingToken = null
      return true
    },
    onDesktopSocialAuthToken: () => () => {},
    clearDesktopSession: async () => true,
  })
})

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  localStorage.clear()
  sessionStorage.clear()
})

const start = () =>
  renderHook(() =>
    useAuthSession({
      allowDemoSessionRestore: false,
      isDesktopApp: true,
      onAuthenticated: () => {},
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
    setStoredCurrentUser(seoyun)
    const session = start()
    const before = session.current.currentUser
    await waitFor(() => expect(session.current.hasRestoredSession).toBe(true))
    expect(session.current.currentUser).toBe(before)
  })

  it('keeps the user when the backend cannot be reached, and says nothing', async () => {
    setStoredCurrentUser(seoyun)
    answers['/api/auth/me'] = 'no network'
    const session = await restored()
    expect(session.current.currentUser).toEqual(seoyun)
    expect(session.current.notice).toBe('')
  })

  it('signs out a user whose session has ended, and says so', async () => {
    setStoredCurrentUser(seoyun)
    answers['/api/auth/me'] = { status: 401, body: { message: 'x', code: 'AUTH_REQUIRED' } }
    const session = await restored()
    await waitFor(() => expect(session.current.currentUser).toBeNull())
    expect(session.current.notice).toBe('로그인이 만료되었습니다. 다시 로그인해 주세요.')
    expect(getStoredCurrentUser()).toBeNull()
  })
})

describe('a sign-in token from the browser', () => {
  const exchange = '/api/auth/desktop/exchange'
  beforeEach(() => {
    pendingToken = 'token-1'
    answers[exchange] = { status: 200, body: other }
  })

  it('signs in when nobody is signed in, once', async () => {
    answers['/api/auth/me'] = { status: 401, body: {} }
    const session = await restored()
    await waitFor(() => expect(session.current.currentUser).toEqual(other))
    pendingToken = 'token-1'
    act(() => void window.dispatchEvent(new Event('focus')))
    await waitFor(() => expect(pendingToken).toBeNull())
    expect(calls.filter((path) => path === exchange)).toHaveLength(1)
  })

  it('is dropped while somebody is signed in who did not ask for it', async () => {
    setStoredCurrentUser(seoyun)
    const session = await restored()
    await waitFor(() => expect(pendingToken).toBeNull())
    expect(calls).not.toContain(exchange)
    expect(session.current.currentUser).toEqual(seoyun)
  })

  it('switches the account when this window asked for it', async () => {
    setStoredCurrentUser(seoyun)
    createDesktopSocialAuthCallbackUrl()
    const session = await restored()
    await waitFor(() => expect(session.current.currentUser).toEqual(other))
  })
})
