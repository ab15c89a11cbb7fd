import { expect } from 'vitest'
import { test } from './support/browserTest.ts'

declare global {
  interface Window {
    seenKeys: string[]
  }
}

test('keys for an open select list reach the list and nothing else', async ({ site, openPage }) => {
  const page = await openPage()
  await page.goto(site.url)
  await page.getByRole('heading', { level: 1 }).waitFor()
  await page.evaluate(() => {
    window.seenKeys = []
    window.addEventListener('keydown', ({ key }) => window.seenKeys.push(key), true)
    const list = document.createElement('select')
    list.className = 'app-input app-select'
    list.append(new Option('one'), new Option('two'))
    document.body.prepend(list)
  })
  const list = page.getByRole('combobox').first()
  await list.click()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  expect(await list.inputValue()).toBe('two')
  expect(await page.evaluate(() => window.seenKeys)).toEqual(['Escape'])
})
