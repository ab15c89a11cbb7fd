import type { Locator } from 'playwright-core'
import { expect } from 'vitest'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

async function open(menu: Locator): Promise<void> {
  await menu.click()
  await menu.and(menu.page().locator('[aria-current="page"]')).waitFor()
}

test('screens that were hidden while the language changed show the new one', async ({
  backend,
  desktop: { page, tell },
}) => {
  await signUp(backend, page, 'Anna')
  const menus = page.locator('.app-navigation-item')
  await menus.first().waitFor()
  for (const menu of await menus.all()) {
    await open(menu)
    await waitFor(async () => expect(await page.getByRole('main').innerText()).toMatch(/[가-힣]/))
  }

  tell({ kind: 'menu', value: 'English' })
  for (const menu of await menus.all()) {
    await open(menu)
    await waitFor(async () => {
      const words = await page.getByRole('main').innerText()
      expect(words).toMatch(/[a-z]/)
      // Names belong to the user, and each language is named in itself.
      expect(words.replace(/Anna의 워크스페이스|한국어/g, '')).not.toMatch(/[가-힣]/)
    })
  }
})

test('English can be chosen again after its texts did not arrive', async ({ openDesktop }) => {
  const { page } = await openDesktop()
  const choose = () => page.getByRole('button', { name: '영어로 전환' }).click()
  await page.route('**/englishDictionary-*', (route) => route.abort(), { times: 1 })
  await choose()
  await page.getByText('언어 설정을 저장하지 못했습니다.').waitFor()
  expect(await page.evaluate(() => window.quorvaneDesktop?.getAppLanguage())).toBe('ko')
  await choose()
  await page.getByRole('button', { name: 'Switch to Korean' }).waitFor()
})
