import type { Browser, Frame } from 'playwright-core'
import { beforeAll, expect } from 'vitest'
import type { GuideHtmlOptions } from '../ui/model/guide/sanitize.ts'
import { SCRIPT_INJECTIONS } from './fixtures/scriptInjections.ts'
import { test } from './support/browserTest.ts'
import { pageScript } from './support/pageScript.ts'

declare const guide: typeof import('../ui/model/guide/guideHtml.ts')

const KINDS: readonly GuideHtmlOptions[] = [
  {},
  { allowTables: true },
  { allowTables: true, allowStructuredBlocks: true },
]

let sanitiser: string

beforeAll(async () => {
  sanitiser = await pageScript('guide', 'ui/model/guide/guideHtml.ts')
})

test('no script gets through a guide, whatever is done to it', async ({ browser }) => {
  const guides = await sanitise(browser, SCRIPT_INJECTIONS)
  expect(guides.length).toBeGreaterThan(SCRIPT_INJECTIONS.length / 2)
  expect(await findRunning(browser, guides)).toEqual([])
})

test('the same texts run scripts when they are not sanitised', async ({ browser }) => {
  const running = await findRunning(browser, SCRIPT_INJECTIONS)
  expect(running.length).toBeGreaterThan(SCRIPT_INJECTIONS.length / 2)
})

/** The different guides that the texts become. */
async function sanitise(browser: Browser, texts: readonly string[]): Promise<string[]> {
  const page = await browser.newPage()
  await page.addScriptTag({ content: sanitiser })
  const guides = await page.evaluate(
    ([samples, kinds]) =>
      kinds.flatMap((options) => samples.map((text) => guide.normalizeGuideHtml(text, options))),
    [texts, KINDS] as const,
  )
  await page.close()
  return [...new Set(guides)]
}

/** Opens each text in a frame of its own, uses everything in it, and gives those that ran a script. */
async function findRunning(browser: Browser, texts: readonly string[]): Promise<string[]> {
  const page = await browser.newPage()
  const running = new Set<string>()
  await page.exposeBinding('alert', ({ frame }) => {
    let outer = frame
    while (outer.parentFrame()?.parentFrame()) outer = outer.parentFrame() as Frame
    running.add(texts[Number(outer.name())] ?? 'another page')
  })
  await page.evaluate(openFrames, texts)
  // Loading images, animations and a refresh take their time.
  await page.waitForTimeout(1500)
  await page.close()
  return [...running]
}

/** Runs in the page. */
async function openFrames(texts: readonly string[]): Promise<void> {
  const events = ['click', 'mouseover', 'pointerenter', 'focus', 'copy', 'submit', 'toggle']
  await Promise.all(
    texts.map(async (text, index) => {
      const frame = document.createElement('iframe')
      frame.name = String(index)
      frame.srcdoc = `<!doctype html><body>${text}`
      const loaded = new Promise((resolve) => {
        frame.onload = resolve
      })
      document.body.append(frame)
      await loaded
      const content = frame.contentDocument
      if (!content?.body) return
      content.addEventListener('click', (event) => {
        const link = (event.target as Element).closest('a')
        if (link?.protocol === 'https:') event.preventDefault()
      })
      // As the application shows a guide.
      content.body.appendChild(content.createElement('div')).innerHTML = text
      for (const element of content.querySelectorAll('*')) {
        for (const type of events) element.dispatchEvent(new Event(type, { bubbles: true }))
        if (element instanceof (content.defaultView as typeof window).HTMLElement) element.click()
      }
    }),
  )
}
