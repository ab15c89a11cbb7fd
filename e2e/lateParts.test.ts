import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { edit, titleField, unfoldTree } from './support/docsPage.ts'
import { gate } from './support/gate.ts'
import { test } from './support/test.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first()

type LatePart = readonly [opener: string, script: string, content: string]

/** Presses the part's button while its script is held back, and types until it is there and beyond. */
async function typeWhileLoading(page: Page, field: Locator, [opener, script, content]: LatePart) {
  const arrival = gate()
  await page.route(`**/assets/${script}-*.js`, (route) =>
    arrival.opened.then(() => route.continue()),
  )
  await button(page, opener).click()
  await field.fill('')
  await page.keyboard.type('while it loads')
  arrival.open()
  await page.locator(content).waitFor()
  await page.keyboard.type(', and after')
  expect(await field.inputValue(), opener).toBe('while it loads, and after')
}

test('whoever goes on typing while a part of the page loads keeps the caret', async ({ site }) => {
  const page = await site.browser.newPage({
    baseURL: site.url,
    viewport: { width: 1440, height: 900 },
  })
  await page.addInitScript(() => {
    // The tools then open in the page.
    window.open = () => null
  })
  await page.goto('/demo#docs')
  await unfoldTree(page)
  await typeWhileLoading(page, page.getByLabel('OpenAPI URL'), [
    'OpenAPI 가져오기',
    'ImportSourceEditor',
    '.docs-import .cm-content',
  ])
  await button(page, '취소').click()

  await edit(page, '파트너 API 연동 시작 가이드')
  for (const part of [
    ['표 편집', 'RichTextSurface', '.ProseMirror'],
    ['Quorvane AI 채팅 열기', 'Chat', '.ai-form'],
    ['도구', 'DeveloperToolsBody', '.app-tools-body'],
  ] as const) {
    await typeWhileLoading(page, titleField(page), part)
  }
})
