import { once } from 'node:events'
import { readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { expect } from 'vitest'
import { spawnHost } from './support/desktop.ts'
import { test } from './support/test.ts'
import { openToolsWindow } from './support/toolsWindow.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const REFUSAL = '허용되지 않은 앱 요청입니다.'

test('the window shows the packaged interface under its policy', async ({ desktop }) => {
  const answer = await desktop.page.reload()
  expect(answer?.headers()['content-security-policy']).toContain("script-src 'self'")
  await desktop.page.getByRole('heading', { name: '워크스페이스에 로그인' }).waitFor()
})

test('behind a page lies no other one to go back to', async ({ desktop: { page } }) => {
  await page.goto(new URL('/?anew', page.url()).href)
  await waitFor(async () => expect(await page.evaluate(() => history.length)).toBe(1))
})

test('keys and the menu of the browser do nothing where an application has none', async ({
  desktop: { page },
}) => {
  await page.getByRole('textbox').first().waitFor()
  const refused = await page.evaluate(() => {
    const options = { ctrlKey: true, metaKey: true, bubbles: true, cancelable: true }
    // The letters count, not their places: a French keyboard has Z where others have W.
    const press = (letter: string) =>
      new KeyboardEvent('keydown', { code: 'KeyW', keyCode: letter.charCodeAt(0), ...options })
    const isRefused = (selector: string, event: Event) =>
      !document.querySelector(selector)?.dispatchEvent(event)
    return [
      ...[...'SPNCVZFR'].filter((letter) => isRefused('body', press(letter))),
      ...['h1', 'input'].filter((name) => isRefused(name, new MouseEvent('contextmenu', options))),
    ]
  })
  expect(refused).toEqual(['S', 'P', 'N', 'h1'])
})

test('only pages of the application reach the host', async ({ desktop }) => {
  const ask = (path: string) =>
    desktop.page.evaluate(async (address) => {
      const before = location.href
      history.pushState(null, '', address)
      const answer = await window.quorvaneDesktop?.getAppLanguage().catch(({ message }) => message)
      history.pushState(null, '', before)
      return answer
    }, path)
  expect(await ask('/demo')).toBe('ko')
  expect(await ask('/api/documents')).toBe(REFUSAL)
})

test('a language chosen in the menu shows in every window', async ({ desktop }) => {
  const { page } = desktop
  const tools = await openToolsWindow(desktop)
  const languages = () =>
    Promise.all([page, tools].map((one) => one.evaluate(() => document.documentElement.lang)))
  desktop.tell({ kind: 'menu', value: 'English' })
  await waitFor(async () => expect(await languages()).toEqual(['en', 'en']))
  expect([await page.title(), await tools.title()]).toEqual([
    'Quorvane Workspace',
    'Quorvane · Developer tools',
  ])
  desktop.tell({ kind: 'menu', value: '한국어' })
  await waitFor(async () => expect(await languages()).toEqual(['ko', 'ko']))
  expect(await tools.title()).toBe('Quorvane · 개발 도구')
})

test('a crashed page is loaded anew by itself, and once it crashes again the user decides', async ({
  openDesktop,
}) => {
  const { page, context, observations, tell } = await openDesktop()
  // Playwright gives up a page that has crashed.
  const devtools = await context.newCDPSession(page)
  const crash = () => void devtools.send('Page.crash').catch(() => {})
  const isAlive = async () => {
    const expression = `quorvaneDesktop.getAppLanguage().then((language) =>
      language + document.querySelector('h1').textContent)`
    const { result } = await devtools.send('Runtime.evaluate', { expression, awaitPromise: true })
    expect(result.value).toBe('ko워크스페이스에 로그인')
  }
  const said = () => observations.flatMap((one) => (one.kind === 'question' ? one.message : []))
  crash()
  await waitFor(() => expect(said()).toEqual([expect.stringContaining('다시 불러왔습니다.')]))
  await waitFor(isAlive)

  tell({ kind: 'answer', value: 0 })
  crash()
  await waitFor(() => expect(said()).toHaveLength(2))
  await waitFor(isAlive)
})

test('a second start hands its arguments over and ends', async ({ backend, desktop }) => {
  const { page, context, profile } = desktop
  const token = page.evaluate(
    () =>
      new Promise((resolve) =>
        window.quorvaneDesktop?.onDesktopSocialAuthToken((payload) => resolve(payload.token)),
      ),
  )
  const callback = 'quorvane://desktop-auth/callback?desktopSocialAuthToken=once'
  const [code] = await once(spawnHost(backend.url, { profile, arguments: [callback] }), 'exit')
  expect(code).toBe(0)
  expect(await token).toBe('once')
  expect(context.pages()).toHaveLength(1)
})

test('the user stays signed in without the cookies of the browser', async ({
  backend,
  openDesktop,
}) => {
  const first = await openDesktop()
  const user = await signUp(backend, first.page)
  await first.quit()
  for (const file of readdirSync(first.profile, { recursive: true, encoding: 'utf8' })) {
    if (/\bCookies(-journal)?$/.test(file)) rmSync(join(first.profile, file))
  }
  const { page } = await openDesktop({ profile: first.profile })
  const me = await page.evaluate(() => fetch('/api/auth/me').then((answer) => answer.json()))
  expect(me).toMatchObject({ username: user.username })
})

test('the user stays signed in after a sudden end right after signing in', async ({
  backend,
  desktop,
  openDesktop,
}) => {
  const { username, password } = await signUp(backend, desktop.page)
  const first = await openDesktop()
  await first.page.getByLabel('이메일', { exact: true }).fill(username)
  await first.page.getByLabel('비밀번호', { exact: true }).fill(password)
  await first.page.keyboard.press('Enter')
  await first.page.getByRole('banner').waitFor()
  await waitFor(() => expect(readdirSync(first.profile)).toContain('desktop-session-state.json'))
  await first.crash()
  const { page } = await openDesktop({ profile: first.profile })
  await page.getByRole('button', { name: '한지민' }).first().waitFor()
})

test('unsaved changes ask before the page is left', async ({ openDesktop }) => {
  const desktop = await openDesktop()
  const { page, observations } = desktop
  const change = async () => {
    await page.mouse.click(10, 10)
    await page.evaluate(() => {
      window.addEventListener('beforeunload', (event) => event.preventDefault())
    })
  }
  const close = () => page.evaluate(() => window.quorvaneDesktop?.closeWindow())
  const agreeToLeave = async () => {
    desktop.tell({ kind: 'answer', value: 1 })
    // Answer and question reach the host by two ways: a call in between keeps their order.
    await page.evaluate(() => window.quorvaneDesktop?.getAppLanguage())
  }
  await change()
  await close()
  await waitFor(() => expect(observations).toHaveLength(1))
  expect(observations[0]).toMatchObject({
    message: '저장하지 않은 변경사항이 있습니다.\n저장하지 않고 이동할까요?',
  })
  await agreeToLeave()
  await page.evaluate(() => location.assign('/?next'))
  await page.waitForURL('**/?next')

  await change()
  await agreeToLeave()
  await close()
  await waitFor(() => expect(desktop.hasEnded()).toBe(true))
})

test('links out of the application open in the browser of the user', async ({ desktop }) => {
  const { page, context, observations } = desktop
  const address = page.url()
  const leave = async (name: string, way: (url: string) => unknown) => {
    const target = `https://elsewhere.example/${name}?`
    await page.evaluate(way, target)
    await waitFor(() => expect(observations).toContainEqual({ kind: 'opened', target }))
  }
  await leave('location', (url) => location.assign(url))
  await leave('window', (url) => window.open(url))
  await leave('link', (url) => {
    const link = Object.assign(document.createElement('a'), { href: url, target: '_blank' })
    document.body.append(link)
    link.click()
  })
  // Playwright may tell of the window that opens here for a moment when it is long gone.
  await leave('form', (url) => {
    const form = Object.assign(document.createElement('form'), { action: url, target: '_blank' })
    document.body.append(form)
    form.submit()
  })
  const saving = page.waitForEvent('download')
  await page.evaluate(() => window.open(URL.createObjectURL(new Blob(['text']))))
  await saving
  expect(page.url()).toBe(address)
  await waitFor(() => expect(context.pages()).toEqual([page]))
})
