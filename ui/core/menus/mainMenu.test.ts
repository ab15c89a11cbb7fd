import { afterAll, expect, it } from 'vitest'
import { APP_MENU_IDS } from '../../../contract/menus.ts'
import { setAppLanguage } from '../language/languageStore.ts'
import { MAIN_MENU_ITEMS } from './mainMenu.ts'
import { menuIdFromHash } from './menuIds.ts'

afterAll(() => setAppLanguage('ko'))

it('lists every menu in order, in the language of the moment', async () => {
  expect(MAIN_MENU_ITEMS.map(({ id }) => id)).toEqual(APP_MENU_IDS)
  const shared = MAIN_MENU_ITEMS.find(({ id }) => id === 'shared')
  expect(shared?.label).toBe('배포 문서')
  await setAppLanguage('en')
  expect(shared?.label).toBe('Published documentation')
})

it.each([
  ['#/docs', 'docs'],
  ['#docs', 'docs'],
  ['#/docs/123', 'docs'],
  ['#docs?x=1', 'docs'],
  ['#//docs', null],
  ['#/Docs', null],
  ['#/', null],
  ['', null],
])('the hash %j names %j', (hash, expected) => expect(menuIdFromHash(hash)).toBe(expected))
