import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { PublicShareLink } from '../contract/api/links.ts'
import type { ExportBundle } from '../ui/model/interchange/bundle/exportBundle.ts'
import { answerByKey } from './support/answerByKey.ts'
import { call } from './support/api.ts'
import { openMenu, personalWorkspace } from './support/docsPage.ts'
import { savedReport } from './support/reportFile.ts'
import { test } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Publishes so many documents in the category "Orders", and opens that. Answers the workspace's path. */
async function openPublishedCategory(
  page: Page,
  count: number,
  parameterCount = 0,
): Promise<string> {
  const workspace = `/api/workspaces/${(await personalWorkspace(page)).id}`
  const parameters = Array.from({ length: parameterCount }, (_, index) => ({
    name: `filter${index}`,
    in: 'query',
  }))
  const paths = Array.from({ length: count }, (_, index) => [
    `/orders/${index}`,
    { get: { summary: `Order ${index}`, tags: ['Orders'], parameters, responses: {} } },
  ])
  const info = { title: 'Shop', version: '1' }
  const content = JSON.stringify({ openapi: '3.0.3', info, paths: Object.fromEntries(paths) })
  await call(page, 'POST', `${workspace}/imports/openapi/commit`, { content, fileName: null })
  const documents = await call<{ id: number }[]>(page, 'GET', `${workspace}/documents`)
  await call(page, 'POST', `${workspace}/shared-documents/publish-latest`, {
    sourceDocumentIds: documents.map(({ id }) => id),
  })
  await openMenu(page, '배포 문서')
  await page.locator('.share-page .app-tree-main', { hasText: 'Orders' }).click()
  return workspace
}

test('exports a category of 1,234 documents to one file', async ({
  desktop: { page },
  user: _,
}) => {
  await openPublishedCategory(page, 1234)
  await button(page, '더보기').click()
  const saving = page.waitForEvent('download', { timeout: 0 })
  await page.getByRole('menuitem', { name: 'Quorvane JSON' }).click()
  const bundle: ExportBundle = JSON.parse(readFileSync(await (await saving).path(), 'utf8'))
  const titles = bundle.categories.flatMap(({ documents }) => documents.map(({ title }) => title))
  expect(new Set(titles).size).toBe(1234)
  await page.getByText('배포 문서 1234건을 Quorvane JSON으로 내보냈습니다.').waitFor()
})

test('exports a document as PDF', async ({ desktop: { page }, user: _ }) => {
  await openPublishedCategory(page, 1)
  await button(page, 'Order 0').click()
  await page.getByRole('heading', { name: 'Order 0' }).waitFor()
  await button(page, '더보기').click()
  const { pictures } = await savedReport(page, () =>
    page.getByRole('menuitem', { name: 'PDF 다운로드' }).click(),
  )
  expect(pictures).not.toEqual([])
  await page.getByText('"Order 0" 문서를 PDF로 내보냈습니다.').waitFor()
})

test.for(['Europe/Berlin', 'America/Los_Angeles'])(
  'takes the expiry of a link as Seoul time in %s, and no date without a time',
  async (timezoneId, { desktop: { page, context }, user: _ }) => {
    const devtools = await context.newCDPSession(page)
    await devtools.send('Emulation.setTimezoneOverride', { timezoneId })
    const workspace = await openPublishedCategory(page, 1)
    const links = () => call<PublicShareLink[]>(page, 'GET', `${workspace}/public-links`)
    await button(page, '공개 링크').click()
    const expiry = page.getByLabel('공개 만료일시')

    // Never completed, and complete until a part of it is deleted.
    for (const key of ['9', 'Backspace']) {
      await expiry.press(key)
      await button(page, '외부 공개 링크 만들기').click()
      await page.getByText('날짜와 시간을 모두 입력해 주세요.').waitFor()
      await expiry.fill('2099-06-30T18:00')
    }
    await page.getByText('2099. 06. 30. 오후 06:00 만료').waitFor()
    await expiry.press('Enter')
    await answerByKey(page, button(page, '외부 공개 링크 만들기'))
    await page.getByText('만료 2099. 06. 30. 오후 06:00').waitFor()
    await button(page, 'URL 복사').and(page.locator(':focus')).waitFor()
    expect((await links()).map(({ expiresAt }) => Date.parse(expiresAt ?? ''))).toEqual([
      Date.parse('2099-06-30T09:00:00Z'),
    ])
    await devtools.detach()
  },
)

test('keeps search and scroll position when the document is published anew', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await openPublishedCategory(page, 1, 60)
  await page.getByRole('searchbox').fill('order')
  await button(page, 'Order 0').click()
  const pane = page.locator('.share-page .docs-content-area')
  await pane.getByText('배포 버전 v1', { exact: true }).waitFor()
  await pane.evaluate((element) => element.scrollTo({ top: 400, behavior: 'instant' }))

  const [{ id }] = await call<[{ id: number }]>(page, 'GET', `${workspace}/documents`)
  const stored = await call<object>(page, 'GET', `/api/documents/${id}`)
  await call(page, 'PUT', `/api/documents/${id}`, {
    document: { ...stored, title: 'Order anew', expectedLatestVersionNumber: 1 },
  })
  await call(page, 'POST', `${workspace}/shared-documents/publish-latest`, {
    sourceDocumentIds: [id],
  })
  await pane.getByRole('heading', { name: 'Order anew' }).waitFor()
  await waitFor(async () => expect(await pane.evaluate(({ scrollTop }) => scrollTop)).toBe(400))
  expect(await page.getByRole('searchbox').inputValue()).toBe('order')
})
