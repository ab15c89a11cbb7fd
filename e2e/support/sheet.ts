import type { BrowserContextOptions, Page } from 'playwright-core'
import { preview } from 'vite'

/** What the address of a page says: `page`, `language`, `theme`, and whatever that page reads. */
export type SheetSettings = Readonly<Record<string, string | number>> & { readonly page: string }

const HEIGHT = 860

/** The window that a sheet is made for. */
export const SHEET_WINDOW: BrowserContextOptions = {
  viewport: { width: 1200, height: HEIGHT },
  // A press may miss what another one has just set in motion.
  reducedMotion: 'reduce',
  permissions: ['clipboard-read', 'clipboard-write'],
}

/** A sheet in pages that `newPage` makes. `folder` lies in `ui/`. */
export async function startSheet(newPage: () => Promise<Page>, folder = 'editors/sheet') {
  const server = await preview({
    logLevel: 'error',
    build: { outDir: `../dist/tested/sheets/${folder}` },
    // Pages that share a context then load and compile its scripts only once.
    preview: { headers: { 'Cache-Control': 'max-age=86400' } },
  })
  return {
    open: async (settings: SheetSettings, width?: number): Promise<Page> => {
      const address = new URL(`${folder}/`, server.resolvedUrls?.local[0])
      for (const [name, value] of Object.entries(settings)) {
        address.searchParams.set(name, String(value))
      }
      const page = await newPage()
      if (width) await page.setViewportSize({ width, height: HEIGHT })
      await page.goto(address.href)
      await page.locator(':is(.editor-sheet, .sheet) > *').first().waitFor()
      return page
    },
    end: () => server.close(),
  }
}
