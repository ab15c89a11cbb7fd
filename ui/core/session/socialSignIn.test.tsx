import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  clearDesktopSocialAuthRequest,
  createDesktopSocialAuthCallbackUrl,
  readDesktopAuthRequestIdParam,
  readDesktopSocialAuthRequestId,
} from './desktopHandoff.ts'
import { startGoogleLoginRedirect } from './googleSignIn.ts'
import {
  consumePendingSocialAuthBackGuard,
  markSocialAuthBackGuard,
} from './socialAuthBackGuard.ts'

const TEN_MINUTES = 600_000

beforeEach(() => vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => {
  vi.useRealTimers()
  sessionStorage.clear()
  localStorage.clear()
  Reflect.deleteProperty(window, 'quorvaneDesktop')
})

describe('the request of a desktop sign-in', () => {
  it('is named in the address the browser returns to, for ten minutes', () => {
    const url = new URL(createDesktopSocialAuthCallbackUrl())
    const requestId = readDesktopAuthRequestIdParam(url)
    expect(url.origin + url.pathname).toBe('http://localhost:3000/desktop-auth/callback')
    expect(requestId).toMatch(/^[0-9a-f-]{36}$/)

    vi.advanceTimersByTime(TEN_MINUTES)
    clearDesktopSocialAuthRequest('another')
    expect(readDesktopSocialAuthRequestId()).toBe(requestId)
    vi.advanceTimersByTime(1)
    expect(readDesktopSocialAuthRequestId()).toBe('')
    expect(localStorage).toHaveLength(0)
  })

  it('returns to the application’s web address', () => {
    const value = { appBaseUrl: 'https://app.example/' }
    Object.defineProperty(window, 'quorvaneDesktop', { configurable: true, value })
    expect(createDesktopSocialAuthCallbackUrl()).toMatch(
      /^https:\/\/app\.example\/desktop-auth\/callback\?desktopAuthRequestId=/,
    )
    clearDesktopSocialAuthRequest(readDesktopSocialAuthRequestId())
    expect(readDesktopSocialAuthRequestId()).toBe('')
  })

  it.each(['{"requestId":" ","startedAt":1}', '{"requestId":"a"}', 'null', '{'])(
    '%s reads as none',
    (text) => {
      localStorage.setItem('quorvane.desktopSocialAuthRequest', text)
      expect(readDesktopSocialAuthRequestId()).toBe('')
      expect(localStorage).toHaveLength(0)
    },
  )
})

describe('the way back from a provider', () => {
  it.each([
    [TEN_MINUTES, true],
    [TEN_MINUTES + 1, false],
  ])('counts once, after %i ms: %s', (age, counts) => {
    markSocialAuthBackGuard('google')
    vi.advanceTimersByTime(age)
    expect(consumePendingSocialAuthBackGuard()).toBe(counts)
    expect(consumePendingSocialAuthBackGuard()).toBe(false)
  })
})

describe('a Google sign-in that cannot start', () => {
  it.each([
    ['quorvane://callback', '구글 로그인 리다이렉트 주소 형식이 올바르지 않습니다.'],
    ['/demo', '구글 로그인 리다이렉트 주소 형식이 올바르지 않습니다.'],
    ['https://app.example', 'Supabase Google 로그인 설정이 아직 완료되지 않았습니다.'],
  ])('to %s says why', async (address, message) => {
    await expect(startGoogleLoginRedirect(address)).rejects.toThrow(message)
  })
})
