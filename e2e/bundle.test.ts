import { expect } from 'vitest'
import { test } from './support/test.ts'

test('the backend serves the interface and answers a signed-out client as JSON', async ({
  backend,
  openPage,
}) => {
  const page = await openPage()
  await page.goto(backend.url)
  await page.getByRole('img', { name: 'Quorvane' }).first().waitFor()
  const answer = await page.request.get(`${backend.url}/api/auth/me`)
  expect(answer.status()).toBe(401)
  expect(await answer.json()).toMatchObject({ code: 'AUTH_REQUIRED' })
})
