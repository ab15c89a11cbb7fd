import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'

export interface ReportFile {
  readonly name: string
  /** One JPEG for each page. */
  readonly pictures: readonly Buffer[]
}

/** The PDF report that the page saves after `press`. */
export async function savedReport(page: Page, press: () => Promise<unknown>): Promise<ReportFile> {
  const [download] = await Promise.all([page.waitForEvent('download', { timeout: 0 }), press()])
  return {
    name: download.suggestedFilename(),
    pictures: picturesIn(await readFile(await download.path())),
  }
}

export function picturesIn(file: Buffer): Buffer[] {
  const text = file.toString('latin1')
  if (!text.startsWith('%PDF-1.4') || !text.endsWith('%%EOF')) throw new Error('No whole PDF file')
  return Array.from(text.matchAll(/\/DCTDecode \/Length (\d+) >>\nstream\n/g), (head) => {
    const start = head.index + head[0].length
    return file.subarray(start, start + Number(head[1]))
  })
}

/** Decodes the picture in the page. `colour` is the one at a point, to the nearest full colour. */
export function lookAtPicture(page: Page, jpeg: Buffer | undefined, x = 0, y = 0) {
  return page.evaluate(
    async ([base64, left, top]) => {
      const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
      const picture = await createImageBitmap(new Blob([bytes]))
      const context = new OffscreenCanvas(1, 1).getContext('2d')
      context?.drawImage(picture, -left, -top)
      const channels = Array.from(context?.getImageData(0, 0, 1, 1).data.slice(0, 3) ?? [])
      const colour = `#${channels.map((value) => (value > 127 ? 'f' : '0')).join('')}`
      return { size: `${picture.width} × ${picture.height}`, colour }
    },
    [jpeg?.toString('base64') ?? '', x, y] as const,
  )
}
