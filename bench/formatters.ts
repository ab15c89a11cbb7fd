// Whether typing goes on while the formatters work on megabytes.
import type { Page } from 'playwright-core'
import { launchBrowser } from '../e2e/support/browser.ts'
import { startBuiltSite } from '../e2e/support/builtSite.ts'

const MEGABYTE = 1024 * 1024
const STATEMENT = "select o.id, sum(o.total) from orders o where o.status = 'paid' group by o.id;\n"
const ITEM = '{"id": 1234, "name": "주문", "tags": ["a", "b"], "paid": true},\n'

const filled = (piece: string, size: number) => piece.repeat(Math.ceil(size / piece.length))
const brokenSql = (size: number) => `${filled(STATEMENT, size)}select (1`
const JSON_TEXT = `[${filled(ITEM, MEGABYTE)}1]`

const site = await startBuiltSite()
const browser = await launchBrowser()
try {
  const one = await measure('1 MB of SQL, a bracket missing', 'sql-formatter', brokenSql(MEGABYTE))
  const two = await measure('2 MB of the same', 'sql-formatter', brokenSql(2 * MEGABYTE))
  console.log(`2 MB take ${(two / one).toFixed(2)} × as long (at most 2.5)`)
  await measure('100,000 open brackets', 'sql-formatter', '['.repeat(100_000))
  await measure('1 MB of JSON, public page', 'json-formatter', JSON_TEXT)
  await measure('1 MB of JSON, tools window', 'developer-tools', JSON_TEXT)
} finally {
  await browser.close()
  await site.end()
}

/** Types behind the text, and answers the time from the last key to the verdict. */
async function measure(name: string, tool: string, text: string): Promise<number> {
  const page = await browser.newPage({ permissions: ['clipboard-read', 'clipboard-write'] })
  await page.goto(new URL(`tools/${tool}`, site.url).href)
  await page.locator('.cm-content:visible').click()
  await page.evaluate((pasted) => navigator.clipboard.writeText(pasted), text)
  await page.keyboard.press('Control+a')
  await page.keyboard.press('Control+v')
  await page.locator('.app-tools-status[aria-busy="true"]:visible').waitFor()
  await page.waitForTimeout(1000)

  const pauses = await watchPauses(page)
  // Slowly enough for a run to begin between two keys.
  await page.keyboard.type(' '.repeat(12), { delay: 250 })
  await page.keyboard.type(' ')
  const start = performance.now()
  await page.locator('.app-tools-status[aria-busy="false"]:visible').waitFor({ timeout: 300_000 })
  const time = performance.now() - start
  const longest = await pauses.evaluate((all) => Math.max(...all))
  const [error = ''] = await page.locator('.app-tools-error p:visible').allTextContents()
  console.log(
    `${name}: longest pause ${longest.toFixed(0)} ms (at most 100), verdict after ${time.toFixed(0)} ms, error of ${error.length} characters`,
  )
  await page.close()
  return time
}

function watchPauses(page: Page) {
  return page.evaluateHandle(() => {
    const pauses: number[] = []
    let last = performance.now()
    setInterval(() => {
      pauses.push(performance.now() - last)
      last = performance.now()
    }, 10)
    return pauses
  })
}
