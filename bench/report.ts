// Whether a long PDF report costs as much for each page as a short one, and leaves the window free.
import { readdirSync, readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { savedReport } from '../e2e/support/reportFile.ts'
import { startSheet } from '../e2e/support/sheet.ts'
import type { Drawing } from '../ui/editors/report/page/drawing.ts'
import { cssFont } from '../ui/editors/report/page/fonts.ts'
import type { PictureOrder } from '../ui/editors/report/page/pagePictures.ts'
import { cssColour } from '../ui/editors/report/page/palette.ts'

interface Observed {
  /** What the workers were asked to paint, and when. */
  order?: Omit<PictureOrder, 'logo'>
  orderedAt: number
  answeredAt: number
  readonly longTasks: { readonly start: number; readonly duration: number }[]
}

declare const observed: Observed

const rows = []
// About 40 and 400 pages, each in a browser of its own.
for (const count of [11, 128]) {
  const sheet = await startSheet()
  try {
    rows.push(await measure(await sheet.open({ page: 'report', unpainted: '', count }), count))
  } finally {
    await sheet.end()
  }
}
console.table(rows)

async function measure(page: Page, documents: number) {
  await page.evaluate(observe)
  let peak = 0
  const sampler = setInterval(() => {
    peak = Math.max(peak, memoryBelow(process.pid))
  }, 100)
  const { pictures } = await savedReport(page, () => page.getByRole('button').click())
  clearInterval(sampler)
  const { order, orderedAt, answeredAt, longTasks } = await page.evaluate(() => observed)
  if (!order) throw new Error('No worker was asked.')
  const busy = (tasks: Observed['longTasks']) =>
    Math.round(tasks.reduce((sum, { duration }) => sum + duration, 0))
  const ours = (answeredAt - orderedAt + busy(longTasks)) / pictures.length
  const printing = (await printingTime(page, order)) / pictures.length
  return {
    documents,
    pages: pictures.length,
    'ms a page': Math.round(ours),
    'times printing': Number((ours / printing).toFixed(1)),
    'peak MB': Math.round(peak),
    'window busy, ms': busy(longTasks),
    'of that after the layout': busy(longTasks.filter(({ start }) => start > orderedAt)),
  }
}

/** Runs in the page. */
function observe(): void {
  const seen: Observed = { orderedAt: 0, answeredAt: 0, longTasks: [] }
  Object.assign(window, { observed: seen })
  new PerformanceObserver((list) => {
    for (const { startTime, duration } of list.getEntries()) {
      seen.longTasks.push({ start: startTime, duration })
    }
  }).observe({ type: 'longtask' })
  const { postMessage } = Worker.prototype
  Worker.prototype.postMessage = function (order: PictureOrder) {
    postMessage.call(this, order)
    seen.order = { pages: [...(seen.order?.pages ?? []), ...order.pages], format: order.format }
    seen.orderedAt ||= performance.now()
    this.addEventListener('message', () => {
      seen.answeredAt = performance.now()
    })
  }
}

/** The same texts and boxes through the browser's own printing. */
async function printingTime(page: Page, { pages, format }: Omit<PictureOrder, 'logo'>) {
  const size = { width: `${format.width}px`, height: `${format.height}px` }
  const sheets = pages.map(
    ({ drawings }) =>
      `<svg width="${size.width}" height="${size.height}" display="block">${drawings.map(toSvg).join('')}</svg>`,
  )
  const start = performance.now()
  await page.setContent(`<body style="margin: 0">${sheets.join('')}`)
  await page.pdf(size)
  return performance.now() - start
}

function toSvg(drawing: Drawing): string {
  const place = `x="${drawing.x}" y="${drawing.y}"`
  if (drawing.kind === 'text') {
    const { style, text } = drawing
    const escaped = text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')
    return `<text ${place} fill="${cssColour(style.colour)}" style='font: ${cssFont(style)}'>${escaped}</text>`
  }
  const fill = drawing.kind === 'box' && drawing.fill ? cssColour(drawing.fill) : 'none'
  return `<rect ${place} width="${drawing.width}" height="${drawing.height}" fill="${fill}" stroke="#ddd"/>`
}

/** Of all processes that this one started, in MB. Needs Linux. */
function memoryBelow(processId: number): number {
  const read = (path: string) => readFileSync(`/proc/${path}`, 'utf8')
  try {
    return readdirSync(`/proc/${processId}/task`)
      .flatMap((thread) => read(`${processId}/task/${thread}/children`).match(/\d+/g) ?? [])
      .reduce((sum, child) => {
        const kilobytes = read(`${child}/status`).match(/(?<=Rss(?:Anon|Shmem):\s+)\d+/g) ?? []
        const own = kilobytes.reduce((total, value) => total + Number(value) / 1024, 0)
        return sum + own + memoryBelow(Number(child))
      }, 0)
  } catch {
    return 0
  }
}
