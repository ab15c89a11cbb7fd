import type { Page } from 'playwright-core'
import { preview } from 'vite'
import { launchBrowser } from './browser.ts'

/** What the address of a page says: `page`, `language`, `theme`, and whatever that page reads. */
export type SheetSettings = Readonly<Record<string, string | number>> & { readonly page: string }

/** A sheet in Chromium. `folder` lies in `ui/`. */
export async function startSheet(folder = 'editors/sheet') {
  const server = await preview({
    logLevel: 'error',
    build: { outDir: `../dist/sheets/${folder}` },
  })
  const browser = await launchBrowser()
  return {
    open: async (settings: SheetSettings, width = 1200): Promise<Page> => {
      const address = new URL(`${folder}/`, server.resolvedUrls?.local[0])
      for (const [name, value] of Object.entries(settings)) {
        address.searchParams.set(name, String(value))
      }
      const page = await browser.newPage({
        viewport: { width, height: 860 },
        // A press may miss what another one has just set in motion.
        reducedMotion: 'reduce',
        permissions: ['clipboard-read', 'clipboard-write'],
      })
      await page.goto(address.href)
      await page.locator(':is(.editor-sheet, .sheet) > *').first().waitFor()
      return page
    },
    end: async () => {
      await browser.close()
      await server.close()
    },
  }
}
