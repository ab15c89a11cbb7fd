// Retakes the pictures of the web site from the built demo: all, or those whose names are given.
import { mkdirSync, writeFileSync } from 'node:fs'
import { buildAll, inTurn, projectRoot, setUp } from './setup.mjs'

process.chdir(projectRoot)
await inTurn(() => {
  setUp({ headless: true })
  buildAll()
})

const { chromium } = await import('playwright-core')
const { preview, runnerImport } = await import('vite')
const { module: camera } = await runnerImport('./e2e/screenshots/camera.ts')

const wanted = process.argv.slice(2)
const names = camera.SCREENSHOT_NAMES.filter((name) => !wanted.length || wanted.includes(name))
const server = await preview({ logLevel: 'error' })
const browser = await chromium.launch({
  executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM,
  // Hinted letters stand unevenly when enlarged; an edge that is redrawn in part differs from run to run.
  args: ['--font-render-hinting=none', '--disable-partial-raster'],
})
try {
  await Promise.all(['ko', 'en'].map(takeSet))
} finally {
  await browser.close()
  await server.close()
}

async function takeSet(language) {
  const folder = `site/screenshots/${language}`
  mkdirSync(folder, { recursive: true })
  for (const name of names) {
    const picture = await camera.takeScreenshot(
      browser,
      server.resolvedUrls.local[0],
      name,
      language,
    )
    writeFileSync(`${folder}/${name}.webp`, picture)
    console.log(`${folder}/${name}.webp  ${Math.round(picture.length / 1024)} KiB`)
  }
}
