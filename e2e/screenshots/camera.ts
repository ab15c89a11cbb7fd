import type { Browser } from 'playwright-core'
import type { AppLanguage } from '../../contract/desktop.ts'
import { SCREENSHOT_SIZE, type ScreenshotName } from '../../site/screenshots/index.ts'
import { koreanTextOf } from '../../ui/core/language/dictionary.ts'
import { APP_LANGUAGE_STORAGE_KEY } from '../../ui/core/language/languageStore.ts'
import { ENGLISH_DICTIONARY } from '../../ui/i18n/englishDictionary.ts'
import { SCENES } from './scenes.ts'

export { SCREENSHOT_NAMES } from '../../site/screenshots/index.ts'

/** A smaller window, enlarged: its letters can still be read in half a page. */
const SCALE = 1.2
/** What the demo says about itself and the application doesn't. */
const DEMO_NOTES = '.app-demo-notice, .ai-page > .app-banner'
/** The day of the demo's story, after its last event. */
const NOW = '2026-10-29T18:00:00+09:00'

/** One picture as WebP, from the demo of the built pages at `url`. A still page gives the same bytes. */
export async function takeScreenshot(
  browser: Browser,
  url: string,
  name: ScreenshotName,
  language: AppLanguage,
): Promise<Buffer> {
  const viewport = { width: SCREENSHOT_SIZE.width / SCALE, height: SCREENSHOT_SIZE.height / SCALE }
  const page = await browser.newPage({
    baseURL: url,
    viewport,
    deviceScaleFactor: SCALE,
    locale: language,
    timezoneId: 'Asia/Seoul',
    colorScheme: 'light',
    reducedMotion: 'reduce',
  })
  try {
    await page.clock.setFixedTime(NOW)
    await page.addInitScript(([key, value]) => localStorage.setItem(key, value), [
      APP_LANGUAGE_STORAGE_KEY,
      language,
    ] as const)
    const { menu, arrange } = SCENES[name]
    await page.goto(`/demo#${menu}`)
    await page.addStyleTag({ content: `${DEMO_NOTES} { display: none }` })
    await arrange(page, language === 'en' ? english : koreanTextOf)

    await page.mouse.move(0, 0)
    await page.waitForLoadState('networkidle')
    await page.evaluate(async () => {
      if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
      await document.fonts.ready
    })
    const session = await page.context().newCDPSession(page)
    const capture = async () => {
      const clip = { x: 0, y: 0, ...viewport, scale: SCALE }
      return (await session.send('Page.captureScreenshot', { format: 'webp', quality: 78, clip }))
        .data
    }
    // Still once two pictures in a row are the same.
    let [before, picture] = ['', await capture()]
    while (picture !== before) [before, picture] = [picture, await capture()]
    return Buffer.from(picture, 'base64')
  } finally {
    await page.close()
  }
}

function english(korean: string): string {
  const text = ENGLISH_DICTIONARY.get(korean)
  if (typeof text !== 'string') throw new Error(`The application has no text "${korean}"`)
  return text
}
