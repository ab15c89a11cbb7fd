import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { createInterface } from 'node:readline'
import { chromium } from 'playwright-core'
import { expect, test } from 'vitest'

test('the backend serves the interface and answers a signed-out client as JSON', async () => {
  const backend = spawn(process.execPath, ['dist/backend/backend.js'], {
    env: { ...process.env, QUORVANE_PORT: '0' },
  })
  const [line] = await once(createInterface(backend.stdout), 'line')
  const address = String(line).replace('Quorvane backend: ', '')
  const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
  try {
    const page = await browser.newPage()
    await page.goto(address)
    await page.getByRole('img', { name: 'Quorvane' }).waitFor()
    const answer = await page.request.get(`${address}/api/auth/me`)
    expect(answer.status()).toBe(401)
    expect(await answer.json()).toMatchObject({ code: 'AUTH_REQUIRED' })
  } finally {
    await browser.close()
    backend.kill()
  }
})
