import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useRouteState } from '../../core/routes/useRouteState.ts'
import { changeCurrentUser } from '../../core/session/currentUser.ts'
import { aUser } from '../../core/testing/records.ts'
import { refusal, type StubbedBackend, stubBackend } from '../../core/testing/stubBackend.ts'
import { storePendingInvitationSocialAuth } from '../session/pendingInvitationSocialAuth.ts'
import { useAuthSession } from '../session/useAuthSession.ts'
import { isSameInvitationEmail } from './invitationEmail.ts'
import { useInvitationLink } from './useInvitationLink.ts'
import { useReceivedShareLink } from './useReceivedShareLink.ts'
import { isSocialSignInPage } from './useSocialAuthBackGuard.ts'

const TOKEN = 'invitation-token-1234567890'
const INVITATION = `GET /api/workspaces/invitations/by-token/${TOKEN}`
const ACCEPT = `POST /api/workspaces/invitations/by-token/${TOKEN}/accept`
const ME = 'GET /api/auth/me'

let backend: StubbedBackend
beforeEach(() => {
  backend = stubBackend({
    [ME]: refusal(401),
    'POST /api/auth/logout': undefined,
    [ACCEPT]: { workspaceId: 5 },
  })
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  localStorage.clear()
  sessionStorage.clear()
  window.history.replaceState({}, '', '/')
})

function signedInAs(username: string): void {
  changeCurrentUser(aUser(1, username))
  backend.answers[ME] = aUser(1, username)
}

const useSession = () =>
  useAuthSession({
    allowDemoSessionRestore: false,
    isDesktopApp: false,
    onAuthenticated: () => {},
    shouldSkipExternalSessionRefresh: () => false,
  })

describe('the link of an invitation', () => {
  const onAccepted = vi.fn(async () => {})
  const follow = async (invitedEmail: string | null) => {
    onAccepted.mockClear()
    window.history.replaceState({}, '', `/invite/${TOKEN}`)
    backend.answers[INVITATION] = { workspaceId: 5, workspaceName: 'Team', invitedEmail }
    const { result } = renderHook(() => {
      const session = useSession()
      const { invitationToken: token } = useRouteState(() => {})
      const link = useInvitationLink({ token, session, mayLeave: async () => true, onAccepted })
      return { session, link }
    })
    await waitFor(() => expect(result.current.session.hasRestoredSession).toBe(true))
    return result
  }

  it('is used up by its acceptance', async () => {
    signedInAs('seoyun@company.example')
    const result = await follow('doyun@company.example')
    await waitFor(() => expect(result.current.link.invitation).not.toBeNull())
    await act(async () => expect(await result.current.link.accept()).toBe(true))
    expect(onAccepted).toHaveBeenCalledExactlyOnceWith(5)
    expect(window.location.pathname).toBe('/')
    expect(result.current.link.hasContent).toBe(false)
  })

  it('is accepted by itself, once, after the social sign-in it started', async () => {
    storePendingInvitationSocialAuth('google', TOKEN)
    signedInAs('doyun@gmail.com')
    await follow('Doyun@gmail.com')
    await waitFor(() => expect(onAccepted).toHaveBeenCalledOnce())
    expect(backend.countOf(ACCEPT)).toBe(1)
    expect(sessionStorage).toHaveLength(0)
  })

  it('waits for a click when that acceptance has failed', async () => {
    storePendingInvitationSocialAuth('google', TOKEN)
    signedInAs('doyun@gmail.com')
    backend.answers[ACCEPT] = refusal(410, 'expired')
    const result = await follow('doyun@gmail.com')
    await waitFor(() => expect(result.current.link.message.text).toBe('expired'))
    expect(backend.countOf(ACCEPT)).toBe(1)
    expect(window.location.pathname).toBe(`/invite/${TOKEN}`)
  })

  it('signs out another account than the invited Google or Naver one', async () => {
    signedInAs('seoyun@example.com')
    const result = await follow('doyun@gmail.com')
    await waitFor(() => expect(result.current.link.message.tone).toBe('error'))
    expect(result.current.session.currentUser).toBeNull()
    expect(result.current.link.message.text).toContain('doyun@gmail.com 계정으로 다시 시작')
    expect(result.current.session.notice).toContain('다시 로그인하거나 Google 시작')
  })
})

describe('the link of a share mail', () => {
  const showReceivedDocuments = vi.fn()
  const follow = async (email: string) => {
    showReceivedDocuments.mockClear()
    const hook = renderHook(
      (props: { hasActiveWorkspace: boolean }) => {
        const session = useSession()
        return {
          session,
          link: useReceivedShareLink({ email, session, ...props, showReceivedDocuments }),
        }
      },
      { initialProps: { hasActiveWorkspace: false } },
    )
    await waitFor(() => expect(hook.result.current.session.hasRestoredSession).toBe(true))
    return hook
  }

  it('opens the received documents once, as soon as a workspace is open', async () => {
    signedInAs('doyun@company.example')
    const { rerender } = await follow(' Doyun@company.example')
    expect(showReceivedDocuments).not.toHaveBeenCalled()
    rerender({ hasActiveWorkspace: true })
    rerender({ hasActiveWorkspace: false })
    rerender({ hasActiveWorkspace: true })
    expect(showReceivedDocuments).toHaveBeenCalledOnce()
  })

  it('asks for the addressed account, whoever else signs in', async () => {
    const { result } = await follow('doyun@company.example')
    await waitFor(() =>
      expect(result.current.session.notice).toBe('doyun@company.example 계정으로 로그인해 주세요.'),
    )
    backend.answers['POST /api/auth/login'] = aUser(2, 'other@company.example')
    await act(() => result.current.session.login({ username: 'other', password: 'x' }))
    await waitFor(() => expect(result.current.session.currentUser).toBeNull())
    await waitFor(() =>
      expect(result.current.session.notice).toBe('doyun@company.example 계정으로 로그인해 주세요.'),
    )
    expect(backend.countOf('POST /api/auth/logout')).toBe(1)
  })
})

it.each([
  ['a@example.com', ' A@Example.com ', true],
  ['a@naver.com', 'a@navercorp.com', true],
  ['a@naver.com', 'a@gmail.com', false],
  ['a@naver.com', 'b@navercorp.com', false],
  ['', '', false],
  [null, undefined, false],
])('%s and %s are one account: %s', (a, b, isSame) => {
  expect(isSameInvitationEmail(a, b)).toBe(isSame)
})

it.each([
  ['https://accounts.google.com/signin', true],
  ['https://eu.accounts.google.com/', true],
  ['https://app.example/auth/google/callback?code=1', true],
  ['https://accounts.google.com.evil.example/', false],
  ['https://www.google.com/search', false],
  ['', false],
])('a visitor from "%s" comes from a social sign-in: %s', (referrer, isSocial) => {
  expect(isSocialSignInPage(referrer)).toBe(isSocial)
})
