import { expect, test } from 'vitest'
import { startBackend } from './support/backend.ts'
import { launchBrowser } from './support/browser.ts'

test('the backend serves the interface and answers a signed-out client as JSON', async () => {
  const backend = await startBackend()
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage()
    await page.goto(backend.url)
    await page.getByRole('img', { name: 'Quorvane' }).first().waitFor()
    const answer = await page.request.get(`${backend.url}/api/auth/me`)
    expect(answer.status()).toBe(401)
    expect(await answer.json()).toMatchObject({ code: 'AUTH_REQUIRED' })
  } finally {
    await browser.close()
    await backend.end()
  }
})
