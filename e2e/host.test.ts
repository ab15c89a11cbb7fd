import { expect } from 'vitest'
import { test } from './support/test.ts'

test('the window shows the packaged interface under its policy', async ({ desktop }) => {
  const answer = await desktop.page.reload()
  expect(answer?.headers()['content-security-policy']).toContain("script-src 'self'")
  expect(await desktop.page.title()).toContain('Quorvane')
  expect(await desktop.page.evaluate(() => window.quorvaneDesktop?.getAppVersion())).toMatch(
    /^\d+\.\d+\.\d+$/,
  )
})

test('a new user is signed in', async ({ desktop, user }) => {
  const me = await desktop.page.evaluate(() =>
    fetch('/api/auth/me').then((answer) => answer.json()),
  )
  expect(me.username).toBe(user.username)
})
