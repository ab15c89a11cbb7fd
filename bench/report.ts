// Whether a long PDF report costs as much for each page as a short one, and leaves the window free:
// the published page of the desktop application exports a category.
import type { Page } from 'playwright-core'
import { startBackend } from '../e2e/support/backend.ts'
import { startDesktop } from '../e2e/support/desktop.ts'
import { openMenu } from '../e2e/support/docsPage.ts'
import { savedReport } from '../e2e/support/reportFile.ts'
import { signIn } from '../e2e/support/users.ts'
import type { PictureOrder } from '../ui/editors/report/page/pagePictures.ts'
import { printingTime } from './report/printing.ts'
import { OTHER_CATEGORY, seedReport, TOP_CATEGORY } from './report/seedReport.ts'
import { memoryBelow } from './support/memory.ts'
import { timeOf } from './support/sight.ts'

/** Two documents of each kind. */
const CLICKS = 12

const backend = await startBackend()
try {
  // About 40 and 400 pages, each in an application of its own.
  const short = await inApplication(await seedReport(backend, 11), measureExport)
  const long = await inApplication(await seedReport(backend, 128), measureExport)
  console.table([short, long])
  const ratio = (long['peak MB'] / short['peak MB']).toFixed(2)
  console.log(`Memory of the long report: ${ratio} × that of the short one, at most 2`)
  console.log('At most 12 times printing, and 1,000 ms of a busy window for 100 documents')

  const clicks = await inApplication(await seedReport(backend, 100, 4 * CLICKS), measureClicks)
  console.log(
    'From a click in the tree until the document is drawn, around the export of 100, in ms',
  )
  console.table([clicks])
} finally {
  await backend.end()
}

async function inApplication<Result>(
  user: Parameters<typeof signIn>[1],
  measure: (page: Page, processId: number) => Promise<Result>,
): Promise<Result> {
  const { page, processId = 0, end } = await startDesktop(backend.url)
  try {
    await signIn(page, user)
    await openMenu(page, '배포 문서')
    return await measure(page, processId)
  } finally {
    await end()
  }
}

async function chooseCategory(page: Page, name: string): Promise<void> {
  await page.locator('.share-page .app-tree-main', { hasText: name }).first().click()
}

async function openExportMenu(page: Page): Promise<void> {
  await chooseCategory(page, TOP_CATEGORY)
  await page.locator('.docs-bottom-strip').getByRole('button', { name: '더보기' }).click()
}

function pressExport(page: Page): Promise<void> {
  return page.getByRole('menuitem', { name: 'PDF 다운로드' }).click()
}

async function measureExport(page: Page, processId: number) {
  await openExportMenu(page)
  const observed = await page.evaluateHandle(observe)
  const before = memoryBelow(processId)
  let peak = before
  const sampler = setInterval(() => {
    peak = Math.max(peak, memoryBelow(processId))
  }, 100)
  const start = performance.now()
  const duration = page
    .waitForEvent('download', { timeout: 0 })
    .then(() => performance.now() - start)
  const { pictures } = await savedReport(page, () => pressExport(page)).finally(() =>
    clearInterval(sampler),
  )
  // As text, since Playwright takes long over many small objects.
  const { orders, busy }: ReturnType<typeof observe> = JSON.parse(
    await observed.evaluate((all) => JSON.stringify(all)),
  )
  const ours = await duration
  return {
    pages: pictures.length,
    'ms a page': Math.round(ours / pictures.length),
    'times printing': Number((ours / (await printingTime(orders))).toFixed(1)),
    'MB before': Math.round(before),
    'peak MB': Math.round(peak),
    'file MB': Math.round(pictures.reduce((sum, { length }) => sum + length, 0) / 2 ** 20),
    'window busy, ms': Math.round(busy),
  }
}

/** Runs in the page: what the workers are asked to paint, and the time of all long tasks. */
function observe() {
  const seen = { orders: [] as PictureOrder[], busy: 0 }
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) seen.busy += duration
  }).observe({ type: 'longtask' })
  const { postMessage } = Worker.prototype
  Worker.prototype.postMessage = function (order: PictureOrder) {
    postMessage.call(this, order)
    seen.orders.push(order)
  }
  return seen
}

/** Each round opens documents that were never read, so that none comes from the cache. */
async function measureClicks(page: Page) {
  await chooseCategory(page, OTHER_CATEGORY)
  const rows = page.locator('.share-page .app-tree-main[data-depth="1"]')
  await rows.first().waitFor()
  const titles = await rows.locator('.app-tree-title').allTextContents()
  titles.sort((one, other) => Number.parseInt(one, 10) - Number.parseInt(other, 10))
  const round = () => meanOpeningTime(page, titles.splice(0, CLICKS))
  // The first is for the compiler.
  await round()
  const before = await round()
  let during = 0
  await openExportMenu(page)
  await savedReport(page, async () => {
    // The layout ends where the first worker begins.
    await Promise.all([page.waitForEvent('worker'), pressExport(page)])
    during = await round()
    if (page.workers().length === 0) throw new Error('The export ended before the clicks.')
  })
  return { before, during, after: await round() }
}

async function meanOpeningTime(page: Page, titles: readonly string[]): Promise<number> {
  let sum = 0
  for (const title of titles) {
    const row = page.locator('.share-page .app-tree').getByText(title, { exact: true })
    sum += await timeOf(page, ['.share-page h1', title, 'click'], () => row.click())
  }
  return Math.round(sum / titles.length)
}
