import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { build, preview } from 'vite'
import { launchBrowser } from './browser.ts'

/** What the address of a page says: `page`, `language`, `theme`, and whatever that page reads. */
export type SheetSettings = Readonly<Record<string, string | number>> & { readonly page: string }

/** A sheet in Chromium, built as the application is. `folder` lies in `ui/`. */
export async function startSheet(folder = 'editors/sheet') {
  const outDir = mkdtempSync(join(tmpdir(), 'quorvane-sheet-'))
  await buildSheet(folder, outDir)
  const server = await preview({ logLevel: 'error', build: { outDir } })
  const browser = await launchBrowser()
  return {
    open: async (settings: SheetSettings, width = 1200): Promise<Page> => {
      const address = new URL(`${folder}/`, server.resolvedUrls?.local[0])
      for (const [name, value] of Object.entries(settings)) {
        address.searchParams.set(name, String(value))
      }
      const page = await browser.newPage({
        viewport: { width, height: 860 },
        permissions: ['clipboard-read', 'clipboard-write'],
      })
      await page.goto(address.href)
      await page.locator(':is(.editor-sheet, .sheet) > *').first().waitFor()
      return page
    },
    end: async () => {
      await browser.close()
      await server.close()
      rmSync(outDir, { recursive: true })
    },
  }
}

async function buildSheet(folder: string, outDir: string) {
  // Under Vitest, Vite would take React's slow version for developers.
  const { NODE_ENV = 'production' } = process.env
  process.env.NODE_ENV = 'production'
  try {
    await build({
      logLevel: 'error',
      build: {
        outDir,
        sourcemap: false,
        rolldownOptions: { input: `ui/${folder}/index.html` },
      },
    })
  } finally {
    process.env.NODE_ENV = NODE_ENV
  }
}
