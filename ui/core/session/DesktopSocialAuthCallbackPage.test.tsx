import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { DesktopSocialAuthCallbackPage } from './DesktopSocialAuthCallbackPage.tsx'
import { type HandoffProgress, handSignInOver } from './desktopCallback.ts'

const GOOGLE_HASH = '#access_token=google&refresh_token=r&expires_in=3600&token_type=bearer'
const APP_ADDRESS = 'quorvane://desktop-auth/callback?desktopSocialAuthToken='

/** Answers by path; a number is a failure with that status. */
let answers: Record<string, object | number>
const calls: [string, unknown][] = []

vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
  const { pathname } = new URL(url)
  calls.push([pathname, body && JSON.parse(String(body))])
  const answer = answers[pathname] ?? 204
  return typeof answer === 'number' ? new Response(null, { status: answer }) : Response.json(answer)
})
vi.stubEnv('SUPABASE_URL', '/')
vi.stubEnv('SUPABASE_PUBLISHABLE_KEY', 'key')

const close = vi.spyOn(window, 'close').mockImplementation(() => {})

beforeEach(() => {
  // The page closes its window by a timer, which must not outlive the test.
  vi.useFakeTimers()
  answers = { '/auth/v1/user': { id: 'u' } }
  calls.length = 0
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  window.history.replaceState({}, '', '/')
})
afterAll(() => {
  close.mockRestore()
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
})

/** Runs the hand-over of a page at the address: the steps it reports and the addresses it opens. */
async function handOver(address: string) {
  const url = new URL(address)
  window.history.replaceState({}, '', `/${url.search}${url.hash}`)
  const steps: HandoffProgress[] = []
  const assign = vi.fn()
  const location = { search: url.search, hash: url.hash, hostname: url.hostname, assign }
  await handSignInOver(location as unknown as Location, (progress) => steps.push(progress))
  return { steps, opened: assign.mock.calls.flat() }
}

describe('the sign-in', () => {
  it('goes by itself only to the application on this computer', async () => {
    const { steps, opened } = await handOver(
      'https://app.example/?desktopSocialAuthToken=a%2Bb&desktopAuthRequestId=r1',
    )
    expect([calls, steps]).toEqual([[], []])
    expect(opened).toEqual([`${APP_ADDRESS}a%2Bb&desktopAuthRequestId=r1`])
  })

  it('goes through the backend on a local host', async () => {
    const { steps } = await handOver(
      'http://localhost/?desktopSocialAuthToken=a%2Bb&desktopAuthRequestId=r1',
    )
    expect(calls).toEqual([
      ['/api/auth/desktop/handoff/publish', { requestId: 'r1', token: 'a+b' }],
    ])
    expect(steps).toEqual([{ step: 'delivered', token: 'a+b' }])
    vi.advanceTimersByTime(800)
    expect(close).toHaveBeenCalledOnce()
  })

  it.each([
    [
      'was delivered on a local host',
      'http://localhost/?desktopSocialAuthToken=t&desktopAuthRequestId=r',
      204,
      [],
    ],
    [
      'could not be delivered',
      'http://localhost/?desktopSocialAuthToken=t&desktopAuthRequestId=r',
      400,
      ['t&desktopAuthRequestId=r'],
    ],
    ['belongs to no request', 'http://localhost/?desktopSocialAuthToken=t', 204, ['t']],
    ['is not there', 'https://app.example/?desktopAuthRequestId=r', 204, []],
  ])('that %s', async (_name, address, status, tokens) => {
    answers['/api/auth/desktop/handoff/publish'] = status
    const { opened } = await handOver(address)
    expect(opened).toEqual(tokens.map((token) => APP_ADDRESS + token))
  })

  it('with Google becomes a token of the application first', async () => {
    answers['/api/auth/google/supabase'] = { desktopSocialAuthToken: 'd', consentRequired: false }
    const { steps, opened } = await handOver(`https://app.example/${GOOGLE_HASH}`)
    expect(steps).toEqual([{ step: 'opening', token: 'd' }])
    expect(opened).toEqual([`${APP_ADDRESS}d`])
    expect(calls.at(-1)?.[1]).toEqual({
      termsOfServiceAgreed: false,
      privacyPolicyAgreed: false,
      deferSignupConsent: true,
      desktop: true,
    })
  })

  it.each([
    [{ consentRequired: true }, /^구글 가입을 계속하려면/],
    [{ consentRequired: false, desktopSocialAuthToken: null }, /^데스크톱 로그인 연결 정보를/],
    [400, /^요청 실패/],
  ])('with Google that is answered with %j stops', async (answer, failure) => {
    answers['/api/auth/google/supabase'] = answer
    const { steps, opened } = await handOver(`https://app.example/${GOOGLE_HASH}`)
    expect(steps).toEqual([{ step: 'missing', failure: expect.stringMatching(failure) }])
    expect(opened).toEqual([])
  })
})

describe('the page', () => {
  it('hands the token over once and offers to open the application again', async () => {
    window.history.replaceState({}, '', '/?desktopSocialAuthToken=t&desktopAuthRequestId=r')
    render(<DesktopSocialAuthCallbackPage />, { wrapper: StrictMode })
    const told = () => screen.queryByText('Quorvane 앱으로 로그인 정보를 전달했습니다.')
    await expect.poll(told).not.toBeNull()
    expect(screen.getByText('Quorvane 앱 열기').closest('a')?.href).toBe(
      `${APP_ADDRESS}t&desktopAuthRequestId=r`,
    )
    expect(calls).toHaveLength(1)
  })

  it('delivers what did not arrive by itself once the user has compared the codes', async () => {
    answers['/api/auth/desktop/handoff/publish'] = 503
    window.history.replaceState({}, '', '/?desktopSocialAuthToken=t&desktopAuthRequestId=8f3a-1')
    render(<DesktopSocialAuthCallbackPage />)
    await expect.poll(() => screen.queryByText(/^요청 실패/)).not.toBeNull()
    expect(screen.queryByText(/같은 코드\(8f3a\)가 보일 때만/)).not.toBeNull()

    answers['/api/auth/desktop/handoff/publish'] = 204
    fireEvent.click(screen.getByText('코드가 같습니다. 앱에 로그인'))
    await expect.poll(() => screen.queryByText(/전달했습니다\.$/)).not.toBeNull()
    expect(calls.at(-1)?.[1]).toEqual({ requestId: '8f3a-1', token: 't' })
    expect(screen.queryByText('코드가 같습니다. 앱에 로그인')).toBeNull()
  })

  it.each([
    ['/', '로그인 인증 정보가 만료되었거나 누락되었습니다. Quorvane 앱에서 다시 시도해 주세요.'],
    [
      '/?socialConsentRequired=google',
      '소셜 가입 동의가 필요합니다. Quorvane 앱에서 다시 로그인을 시작해 주세요.',
    ],
  ])('at %s says what to do', (address, text) => {
    window.history.replaceState({}, '', address)
    render(<DesktopSocialAuthCallbackPage />)
    expect(screen.getByRole('status').textContent).toBe(text)
  })
})
