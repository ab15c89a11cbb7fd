import type { Page } from 'playwright-core'
import type { CurrentUser, RegistrationBody } from '../../contract/api/account.ts'
import { CURRENT_USER_STORAGE_KEY } from '../../ui/core/session/storedUser.ts'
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
  await post(page, '/api/auth/register/email-code', { username })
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
  const user: CurrentUser = JSON.parse(await post(page, '/api/auth/register', registration))
  await page.evaluate(
    ([key, value]) => {
      localStorage.clear()
      localStorage.setItem(key, value)
      // What an earlier test has left unsaved may go.
      const forget = (event: Event) => event.stopImmediatePropagation()
      window.addEventListener('beforeunload', forget, { capture: true })
    },
    [CURRENT_USER_STORAGE_KEY, JSON.stringify(user)] as const,
  )
  await page.goto(new URL('/', page.url()).href)
  return { ...user, password }
}

async function post(page: Page, path: string, body: object): Promise<string> {
  const { isDone, text } = await page.evaluate(
    async ([address, content]) => {
      const headers = { 'Content-Type': 'application/json' }
      const answer = await fetch(address, { method: 'POST', headers, body: content })
      return { isDone: answer.ok, text: await answer.text() }
    },
    [path, JSON.stringify(body)] as const,
  )
  if (!isDone) throw new Error(`${path} answered: ${text}`)
  return text
}
