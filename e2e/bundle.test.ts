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

test('pages are drawn with the font of the interface, under its own name', async ({
  backend,
  openPage,
}) => {
  const page = await openPage()
  await page.goto(backend.url)
  await page.getByRole('heading').first().waitFor()
  await page.evaluate(() => document.fonts.ready.then(() => undefined))
  const browser = await page.context().newCDPSession(page)
  await browser.send('DOM.enable')
  await browser.send('CSS.enable')
  const { root } = await browser.send('DOM.getDocument')
  const { nodeId } = await browser.send('DOM.querySelector', {
    nodeId: root.nodeId,
    selector: 'h1',
  })
  const { fonts } = await browser.send('CSS.getPlatformFontsForNode', { nodeId })
  expect(fonts.map(({ familyName, postScriptName }) => [familyName, postScriptName])).toEqual([
    ['Quorvane Interface', expect.stringMatching(/^QuorvaneInterface/)],
  ])
})
