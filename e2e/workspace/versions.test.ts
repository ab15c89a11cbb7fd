import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Category } from '../../contract/api/categories.ts'
import type { DocumentDetail } from '../../contract/api/documents.ts'
import { call } from '../support/api.ts'
import {
  action,
  addDocument,
  listed,
  open,
  openMenu,
  personalWorkspace,
  told,
} from '../support/docsPage.ts'
import { test } from '../support/test.ts'
import { waitFor } from '../support/waitFor.ts'

const inDialog = (page: Page, name: string | RegExp) =>
  page.getByRole('dialog').getByRole('button', { name })

async function press(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await inDialog(page, name).click()
}

test('an older version is published, and restored only over versions that were listed', async ({
  desktop: { page },
  user: _,
}) => {
  const first = await addDocument(page, await personalWorkspace(page), { title: 'First' })
  const path = `/api/documents/${first.id}`
  const saveAs = (title: string, expectedLatestVersionNumber: number) =>
    call(page, 'PUT', path, { document: { ...first, title, expectedLatestVersionNumber } })
  await saveAs('Second', 1)
  await openMenu(page, 'API 문서')
  await open(page, 'Second')
  await action(page, '버전 보기').click()

  await press(page, /^v1/, '배포 버전 지정')
  // The list that is read after publishing must not know the third version yet.
  const listedAgain = page.waitForResponse(`**${path}/versions`)
  await press(page, '이 버전으로 배포')
  await listedAgain
  await inDialog(page, /^v1 배포 버전/).waitFor()
  await waitFor(async () =>
    expect(await page.evaluate(() => document.activeElement?.textContent)).toBe('닫기'),
  )

  await saveAs('Third', 2)
  await press(page, '선택 버전 복원', '이 버전으로 복원')
  await page.getByRole('dialog').getByRole('alert').waitFor()
  await inDialog(page, /^v3/).waitFor()

  await press(page, '이 버전으로 복원')
  await told(page, 'v1 버전으로 복원했습니다.')
  await listed(page, 'First').waitFor()
  expect(await call<DocumentDetail>(page, 'GET', path)).toMatchObject({
    title: 'First',
    latestVersionNumber: 4,
    publishedVersionNumber: 1,
  })
})

test('a comparison opens at its first change, and then leaves the scrolling to the user', async ({
  desktop: { page },
  user: _,
}) => {
  const headersWith = (...changed: number[]) =>
    Array.from({ length: 200 }, (_, index) => ({
      keyName: `X-Header-${index}`,
      valueExample: '',
      description: changed.includes(index) ? 'changed' : '',
      sortOrder: index,
    }))
  const values = { title: 'Long', headers: headersWith() }
  const first = await addDocument(page, await personalWorkspace(page), values)
  const save = (headers: object[], expectedLatestVersionNumber: number) =>
    call(page, 'PUT', `/api/documents/${first.id}`, {
      document: { ...first, headers, expectedLatestVersionNumber },
    })
  await save(headersWith(150), 1)
  await save(headersWith(150, 90), 2)
  const pane = page.locator('.review-comparison-scroll')
  const topOf = (name: string) =>
    pane
      .getByRole('row', { name })
      .first()
      .evaluate((row) => row.getBoundingClientRect().top)
  const expectInSight = (name: string) =>
    waitFor(async () => {
      const { y = 0, height = 0 } = (await pane.boundingBox()) ?? {}
      expect(await topOf(name)).toBeGreaterThan(y)
      expect(await topOf(name)).toBeLessThan(y + height / 2)
    })

  await openMenu(page, 'API 문서')
  await open(page, 'Long')
  await action(page, '버전 보기').click()
  await expectInSight('X-Header-90')
  await press(page, /^v2/)
  await expectInSight('X-Header-150')
  const scrolled = () => pane.evaluate((box) => box.scrollTop)
  await pane.hover()
  await page.mouse.wheel(0, -100_000)
  await waitFor(async () => expect(await scrolled()).toBe(0))
  await press(page, '배포 버전 지정', '이 버전으로 배포')
  await inDialog(page, /^v2 배포 버전/).waitFor()
  expect(await scrolled()).toBe(0)
})

test('a restored category returns under its parent in the tree, with its old name', async ({
  desktop: { page },
  user: _,
}) => {
  const path = `/api/workspaces/${(await personalWorkspace(page)).id}/categories`
  const shop = await call<Category>(page, 'POST', path, { name: 'Shop', parentId: null })
  const { id } = await call<Category>(page, 'POST', path, { name: 'Sales', parentId: shop.id })
  await call(page, 'PUT', `${path}/${id}`, { name: 'Orders' })
  await call(page, 'PUT', `${path}/${id}/move`, { parentId: null, targetIndex: 0 })
  await openMenu(page, 'API 문서')
  await open(page, 'Orders')
  await action(page, '버전 보기').click()
  await press(page, /^v1/, '선택 버전 복원', '이 버전으로 복원')

  await told(page, 'v1 버전으로 복원했습니다.')
  const leftOf = async (name: string) => (await listed(page, name).boundingBox())?.x ?? Number.NaN
  await waitFor(async () => expect(await leftOf('Sales')).toBeGreaterThan(await leftOf('Shop')))
  expect(await listed(page, 'Orders').count()).toBe(0)
})
