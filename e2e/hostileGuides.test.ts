import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { DocumentForm } from '../ui/model/payload.ts'
import { fill, HOSTILE_GUIDES } from './fixtures/hostileTexts.ts'
import { SCRIPT_INJECTIONS } from './fixtures/scriptInjections.ts'
import { test } from './support/browserTest.ts'
import { pageScript } from './support/pageScript.ts'

declare const guide: typeof import('../ui/model/guide/guideHtml.ts')
declare const payload: typeof import('../ui/model/payload.ts')

let page: Page

test.beforeAll(async ({ browser }) => {
  page = await browser.newPage()
  await page.addScriptTag({ content: await pageScript('guide', 'ui/model/guide/guideHtml.ts') })
  await page.addScriptTag({ content: await pageScript('payload', 'ui/model/payload.ts') })
})

test.afterAll(() => page.close())

test.each(Object.entries(HOSTILE_GUIDES))('%s do not multiply', async (_, write) => {
  for (const length of [10_000, 100_000]) {
    const shown = await normalize(write(length))
    expect(shown.length).toBeLessThan(10 * length + 200_000)
  }
})

test('a guide that was given up is shown as text and saved as it was stored', async () => {
  const stored = ` <img src=x onerror=alert(1)>\r\n${HOSTILE_GUIDES['nested blocks'](1_000_000)}`
  const shown = await normalize(stored)
  expect(shown).toMatch(/^&lt;img src=x[^<]+$/)
  const saved = await page.evaluate(
    (content) =>
      payload.buildDocumentBody({
        title: 'a',
        description: '',
        documentType: 'TEXT',
        content,
      } as DocumentForm).content,
    stored,
  )
  expect(saved === stored).toBe(true)
})

test('a slow computer gives up when its time is spent, and does not try again', async () => {
  const results = await page.evaluate(
    (text) => {
      let time = 0
      performance.now = () => (time += 100)
      const first = guide.normalizeGuideHtml(text)
      Reflect.deleteProperty(performance, 'now')
      return [first, guide.normalizeGuideHtml(text), guide.normalizeGuideHtml(`${text}!`)]
    },
    fill(30_000, () => '<p>slow</p>'),
  )
  expect(results.map((html) => html.slice(0, 5))).toEqual(['&lt;p', '&lt;p', '<p>sl'])
})

test('a long guide reads as a short one does, wherever it is cut into pieces', async () => {
  const samples = [
    '<p>😀 &amp; <b class="a>b">c</b><script>if (a<i ) b()</script><!-- <b x=" -->d</p>',
    ...SCRIPT_INJECTIONS,
  ]
  const different = await page.evaluate((texts) => {
    // However slow this machine is, no text is given up.
    performance.now = () => 0
    const found = texts.filter((text, number) => {
      const start = `<p>a</p><!--${'-'.repeat(20 * 1024 - 15 - (number % text.length))}-->`
      return guide.normalizeGuideHtml(start + text) !== guide.normalizeGuideHtml(`<p>a</p>${text}`)
    })
    Reflect.deleteProperty(performance, 'now')
    return found
  }, samples)
  expect(different).toEqual([])
  expect(await normalize(samples[0] ?? '')).toBe('<p>😀 &amp; <strong>c</strong>d</p>')
})

function normalize(text: string): Promise<string> {
  return page.evaluate((html) => guide.normalizeGuideHtml(html, { allowTables: true }), text)
}
