import { once } from 'node:events'
import { startBackend, WITHOUT_HTTPS } from './support/backend.ts'
import { type Desktop, spawnHost } from './support/desktop.ts'
import { test as base } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

const test = base
  // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from the pattern what a fixture needs.
  .override('backend', { scope: 'file' }, async ({}, { onCleanup }) => {
    const backend = await startBackend(WITHOUT_HTTPS)
    onCleanup(backend.end)
    return backend
  })
  /** In the user's own browser, which knows nothing of the application's window. */
  .extend(
    'signInWithGoogle',
    ({ openPage }) =>
      async ({ page, observations }: Desktop, { mayDeliver = true } = {}) => {
        const before = observations.length
        const begin = page.getByRole('button', { name: 'Google로 계속' })
        const signOut = page.getByRole('button', { name: '로그아웃' })
        await begin.or(signOut).waitFor()
        if (await signOut.isVisible()) await signOut.click()
        await begin.click()
        const opened = await waitFor(() => {
          const found = observations
            .slice(before)
            .find((observation) => observation.kind === 'opened')
          if (!found) throw new Error('The browser was not opened')
          return found
        })
        const callback = await openPage()
        if (!mayDeliver) await callback.route('**/handoff/publish', (route) => route.abort())
        await callback.goto(opened.target)
        await callback.getByLabel('Email').fill('google@team.example')
        await callback.getByRole('button', { name: 'Sign in' }).click()
        return callback
      },
  )

test('a sign-in of the browser reaches the application once its code was compared', async ({
  desktop,
  signInWithGoogle,
}) => {
  const page = await signInWithGoogle(desktop)
  const [, code] = /확인 코드: (\w{4})/.exec(await desktop.page.locator('body').innerText()) ?? []
  await page.getByText(`같은 코드(${code})`).waitFor()
  // Chrome may ask whether to open the application just now, and then keep a click from the page.
  await page.getByRole('button', { name: '코드가 같습니다. 앱에 로그인' }).dispatchEvent('click')
  await page.getByText('Quorvane 앱으로 로그인 정보를 전달했습니다.').waitFor()
  await desktop.page.locator('.app-frame').waitFor()
})

test('a sign-in comes as an argument of a second start', async ({
  backend,
  desktop,
  signInWithGoogle,
}) => {
  const page = await signInWithGoogle(desktop, { mayDeliver: false })
  const address = await page.getByRole('link', { name: 'Quorvane 앱 열기' }).getAttribute('href')
  const { profile } = desktop
  await once(spawnHost(backend.url, { profile, arguments: [address ?? ''] }), 'exit')
  await desktop.page.locator('.app-frame').waitFor()
})

test('a sign-in starts the application, where nobody was signed in', async ({
  desktop,
  openDesktop,
  signInWithGoogle,
}) => {
  const page = await signInWithGoogle(desktop, { mayDeliver: false })
  const address = await page.getByRole('link', { name: 'Quorvane 앱 열기' }).getAttribute('href')
  await desktop.quit()
  const started = await openDesktop({ profile: desktop.profile, arguments: [address ?? ''] })
  await started.page.locator('.app-frame').waitFor()
})
