import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Category } from '../contract/api/categories.ts'
import type { DocumentSummary } from '../contract/api/documents.ts'
import type { PublishedDocument, PublishedDocumentDetail } from '../contract/api/published.ts'
import type { Workspace } from '../contract/api/workspaces.ts'
import {
  buildExportBundle,
  isApiDocumentDetail,
} from '../ui/model/interchange/bundle/buildExportBundle.ts'
import { call } from './support/api.ts'
import { test } from './support/test.ts'

const OPENAPI_FILE = 'e2e/fixtures/petstore.yaml'
const POSTMAN_FILE = 'e2e/fixtures/petstore.postman_collection.json'

async function readWorkspace(page: Page) {
  const [workspace] = await call<Workspace[]>(page, 'GET', '/api/workspaces')
  const path = `/api/workspaces/${workspace?.id}`
  return {
    path,
    documents: await call<DocumentSummary[]>(page, 'GET', `${path}/documents`),
    categories: await call<Category[]>(page, 'GET', `${path}/categories`),
  }
}

const openDocuments = (page: Page) =>
  page.locator('#workspace-navigation').getByRole('button', { name: 'API 문서' }).click()

test('OpenAPI and Postman files arrive as their preview says', async ({
  desktop: { page },
  user,
}) => {
  expect(user.id).toBeGreaterThan(0)
  await openDocuments(page)
  const before = await readWorkspace(page)
  const dialog = page.getByRole('dialog')
  const source = dialog.locator('[role=textbox]:focus')
  const figure = (label: string) => dialog.locator('dl > div', { hasText: label }).locator('dd')

  await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
  await source.waitFor()
  const band = dialog.locator('.cm-activeLine')
  expect(await band.evaluate((line) => getComputedStyle(line).backgroundColor)).toBe(
    'rgba(0, 0, 0, 0)',
  )
  await dialog.locator('input[type=file]').setInputFiles(OPENAPI_FILE)
  await dialog.getByRole('button', { name: '문서 20건 반영' }).waitFor()
  const explanation = dialog.getByRole('button', { name: 'Swagger 2.0 또는 OpenAPI 3.0 문서를' })
  const foldedHeight = await explanation.evaluate((line) => line.clientHeight)
  await explanation.click()
  expect(await explanation.evaluate((line) => line.clientHeight)).toBeGreaterThan(foldedHeight)
  expect(await figure('문서').innerText()).toBe('20건')
  expect(await figure('중복').innerText()).toBe('0건')
  await dialog.getByRole('button', { name: '문서 20건 반영' }).click()
  await page.getByText('OpenAPI 가져오기를 완료했습니다. 새 문서 20건.').waitFor()
  expect(await dialog.count()).toBe(0)
  const afterOpenApi = await readWorkspace(page)
  expect(afterOpenApi.documents.length - before.documents.length).toBe(20)

  await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
  await source.waitFor()
  await dialog.getByRole('tab', { name: 'Postman' }).click()
  await dialog.locator('input[type=file]').setInputFiles(POSTMAN_FILE)
  await dialog.getByRole('button', { name: '문서 20건 반영' }).click()
  await page.getByText('새 문서 20건을 생성했습니다.').waitFor()
  const afterPostman = await readWorkspace(page)
  expect(afterPostman.documents.length - afterOpenApi.documents.length).toBe(20)
  expect(afterPostman.categories.map(({ name }) => name)).toEqual(['pet', 'store', 'user'])
})

test('the example file of the guides imports as they say: two documents and no warning', async ({
  backend,
  desktop: { page },
  user,
}) => {
  expect(user.id).toBeGreaterThan(0)
  const download = await fetch(`${backend.url}/examples/orders-openapi.json`)
  const buffer = Buffer.from(await download.arrayBuffer())
  const file = { name: 'orders-openapi.json', mimeType: 'application/json', buffer }
  await openDocuments(page)
  const before = await readWorkspace(page)

  await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.locator('input[type=file]').setInputFiles(file)
  await dialog.getByText('경고 0', { exact: true }).waitFor()
  await dialog.getByRole('button', { name: '문서 2건 반영' }).click()
  await page.getByText('OpenAPI 가져오기를 완료했습니다. 새 문서 2건.').waitFor()

  const { documents, categories } = await readWorkspace(page)
  const category = categories.find(({ name }) => name === '주문 API')
  const imported = documents.filter(({ categoryId }) => categoryId === category?.id)
  expect(imported.map(({ title }) => title).sort()).toEqual(['주문 상세 조회', '주문 생성'])
  expect(documents.length - before.documents.length).toBe(2)
  await page.getByRole('button', { name: '버전 보기' }).waitFor()
})

test('an own export brings back documents and categories that were deleted', async ({
  desktop: { page },
  user,
}) => {
  const { path } = await readWorkspace(page)
  const content = readFileSync(OPENAPI_FILE, 'utf8')
  await call(page, 'POST', `${path}/imports/openapi/commit`, { content, fileName: null })
  const exported = await exportAll(page, path, user.displayName)
  const { categories } = await readWorkspace(page)
  for (const { id } of categories) await call(page, 'DELETE', `${path}/categories/${id}`)
  await page.reload()

  await openDocuments(page)
  await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('tab', { name: 'Quorvane' }).click()
  await dialog.getByRole('textbox', { name: '원본 입력' }).fill(JSON.stringify(exported))
  await dialog.getByRole('button', { name: '문서 20건 반영' }).click()
  await page.getByText('새 카테고리 3개, 새 문서 20건을 생성했습니다.').waitFor()
  expect((await exportAll(page, path, user.displayName)).categories).toEqual(exported.categories)
})

/** What a new publication changes, what is made from the fields, and the form of guides. */
const CHANGING = { publishedAt: '', versionNumber: 1, requestBodyRaw: '', guideContent: '' }

async function exportAll(page: Page, path: string, label: string) {
  const { documents } = await readWorkspace(page)
  const sourceDocumentIds = documents.map(({ id }) => id)
  await call(page, 'POST', `${path}/shared-documents/publish-latest`, { sourceDocumentIds })
  const published = await call<PublishedDocument[]>(page, 'GET', `${path}/shared-documents`)
  const details: PublishedDocumentDetail[] = []
  for (const { id } of published) {
    details.push(await call(page, 'GET', `${path}/shared-documents/${id}`))
  }
  return buildExportBundle({
    sourceType: 'CATEGORY',
    workspaceName: '',
    label,
    details: details
      .filter(isApiDocumentDetail)
      .sort((a, b) => a.sourceDocumentId - b.sourceDocumentId)
      .map((detail) => ({ ...detail, ...CHANGING })),
  })
}
