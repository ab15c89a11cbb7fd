/*
 * Runs the source of the public script against a made-up window, document and location, and
 * compares the texts of the links it adds.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const SCRIPT = readFileSync('ui/public/blog-navigation.js', 'utf8')
const WITHOUT_LINKS = `<nav class="qv-plain-nav"></nav><dialog class="qv-plain-menu"><nav></nav></dialog>
  <div class="qv-plain-footer-grid"><div><h3>가이드</h3></div></div>`

it.each([
  ['/', false, ['블로그', '05블로그', '블로그', 'API 작성 방법']],
  ['/', true, []],
  ['/en', false, []],
])('adds each missing link once on %s (desktop: %s)', async (pathname, isDesktop, texts) => {
  const page = document.implementation.createHTMLDocument()
  new Function('window', 'document', 'location', SCRIPT)({ quorvaneDesktop: { isDesktop } }, page, {
    pathname,
  })
  // The markup arrives after the script has run, so the links must be added to later content.
  page.body.innerHTML = WITHOUT_LINKS
  // A timer task runs after pending microtasks, such as mutation callbacks.
  await new Promise((resolve) => setTimeout(resolve))
  expect([...page.querySelectorAll('a')].map((link) => link.textContent)).toEqual(texts)
})
