import { expect } from 'vitest'
import { test } from '../support/sheetTest.ts'

test('a row added to a folded table gets the focus once it is open, and never again', async ({
  openSheet,
}) => {
  const page = await openSheet({ page: 'category' })
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  const toggle = page.getByRole('button', { name: '요청 헤더', exact: true })
  const keys = page.locator('[data-keyboard-column="key"]')
  const fold = async () => {
    await toggle.click()
    await keys.first().waitFor({ state: 'detached' })
  }

  await fold()
  await page.getByRole('button', { name: '헤더 추가' }).click()
  await keys.last().and(page.locator(':focus')).waitFor()
  await page.keyboard.type('X-New')

  await fold()
  await toggle.click()
  await page.locator('.ui-collapse-grid[data-open="true"]').waitFor()
  expect(await keys.last().inputValue()).toBe('X-New')
  expect(await toggle.and(page.locator(':focus')).count()).toBe(1)
})
