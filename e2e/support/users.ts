import type { Page } from 'playwright-core'
import type { CurrentUser, RegistrationBody } from '../../contract/api/account.ts'
import { CURRENT_USER_STORAGE_KEY } from '../../ui/core/session/storedUser.ts'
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
  await leaveInterface(page)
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

/** A page without the interface, which would answer a late refusal by signing out again. */
async function leaveInterface(page: Page): Promise<void> {
  // What an earlier test has left unsaved may go.
  await page.evaluate(() => {
    BeforeUnloadEvent.prototype.preventDefault = () => {}
  })
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Network.enable')
  // Not a route, for which Playwright would switch off the browser's cache from here on.
  await devtools.send('Network.setBlockedURLs', { urls: ['*/assets/*.js'] })
  await page.goto(new URL('/', page.url()).href)
  await devtools.detach()
  await page.evaluate(() => window.quorvaneDesktop?.clearDesktopSession('signed-out'))
}
