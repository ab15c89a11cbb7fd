import { chromium } from 'playwright-core'
import type { Drawing } from '../../ui/editors/report/page/drawing.ts'
import { cssFont } from '../../ui/editors/report/page/fonts.ts'
import { PORTRAIT } from '../../ui/editors/report/page/pageFormat.ts'
import type { PictureOrder } from '../../ui/editors/report/page/pagePictures.ts'
import { cssColour } from '../../ui/editors/report/page/palette.ts'

/** The same texts and boxes through the browser's own printing, in milliseconds. */
export async function printingTime(orders: readonly PictureOrder[]): Promise<number> {
  const size = { width: `${PORTRAIT.width}px`, height: `${PORTRAIT.height}px` }
  const pages = orders.flatMap((order) => order.pages)
  const sheets = pages.map(
    ({ drawings }) =>
      `<svg width="${size.width}" height="${size.height}" display="block">${drawings.map(toSvg).join('')}</svg>`,
  )
  const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
  try {
    const page = await browser.newPage()
    const start = performance.now()
    await page.setContent(`<body style="margin: 0">${sheets.join('')}`)
    await page.pdf(size)
    return performance.now() - start
  } finally {
    await browser.close()
  }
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
