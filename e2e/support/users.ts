import type { Page } from 'playwright-core'
import type { CurrentUser, RegistrationBody } from '../../contract/api/account.ts'
import { CURRENT_USER_STORAGE_KEY } from '../../ui/core/session/currentUser.ts'
import { call } from './api.ts'
import type { Backend } from './backend.ts'

export interface User extends CurrentUser {
  readonly password: string
}

let lastNumber = 0

/** Signs a new person up in place of whoever was signed in, and loads the page anew. */
export async function signUp(backend: Backend, page: Page, displayName = '한지민'): Promise<User> {
  lastNumber += 1
  const username = `user${lastNumber}@team.example`
  const password = 'correct-horse-1'
  await silenceInterface(page)
  await call(page, 'POST', '/api/auth/register/email-code', { username })
  const mail = backend.mailsTo(username).at(-1)?.text ?? ''
  const registration: RegistrationBody = {
    username,
    password,
    displayName,
    emailVerificationCode: /\b\d{6}\b/.exec(mail)?.[0] ?? '',
    termsOfServiceAgreed: true,
    privacyPolicyAgreed: true,
    onboarding: {
      personalWorkspaceName: `${displayName}의 워크스페이스`,
      createTeamWorkspace: false,
      teamWorkspaceName: '',
      teamXmlEnabled: false,
    },
  }
  const user = await call<CurrentUser>(page, 'POST', '/api/auth/register', registration)
  await page.evaluate(
    ([key, value]) => {
      localStorage.clear()
      localStorage.setItem(key, value)
      // The former interface may still want to forget the user, or to keep what it showed.
      Storage.prototype.setItem = Storage.prototype.removeItem = () => {}
    },
    [CURRENT_USER_STORAGE_KEY, JSON.stringify(user)] as const,
  )
  await page.goto(new URL('/', page.url()).href)
  return { ...user, password }
}

/** Through the form, which the page must be showing. */
export async function signIn(
  page: Page,
  user: { username: string; password: string },
): Promise<void> {
  await page.getByLabel('이메일', { exact: true }).fill(user.username)
  await page.getByLabel('비밀번호', { exact: true }).fill(user.password)
  await page.getByRole('button', { name: '로그인', exact: true }).click()
  await page.locator('#workspace-navigation').waitFor()
}

/**
 * The interface would answer a late refusal by signing out again. To be told of that, the host and the
 * interface's own parts need events, and from here on the page dispatches none.
 */
async function silenceInterface(page: Page): Promise<void> {
  await page.evaluate(async () => {
    // What an earlier test has left unsaved may go.
    BeforeUnloadEvent.prototype.preventDefault = () => {}
    window.stop()
    const signedOut = window.quorvaneDesktop?.clearDesktopSession('signed-out')
    EventTarget.prototype.dispatchEvent = () => true
    await signedOut
  })
}
