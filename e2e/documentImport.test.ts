import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Category } from '../contract/api/categories.ts'
import type { DocumentPayload, DocumentSummary } from '../contract/api/documents.ts'
import type { Workspace } from '../contract/api/workspaces.ts'
import type { ExportBundle } from '../ui/model/interchange/bundle/exportBundle.ts'
import { call } from './support/api.ts'
import { addDocument, openMenu, personalWorkspace } from './support/docsPage.ts'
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
  // The smallest window, enlarged.
  await page.setViewportSize({ width: 768, height: 512 })
  await dialog.locator('.docs-import-results').waitFor()
  await page.setViewportSize({ width: 1440, height: 920 })
  await dialog.getByRole('button', { name: '문서 20건 반영' }).click()
  await page.getByText('새 문서 20건을 생성했습니다.').waitFor()
  const afterPostman = await readWorkspace(page)
  expect(afterPostman.documents.length - afterOpenApi.documents.length).toBe(20)
  expect(afterPostman.categories.map(({ name }) => name)).toEqual([
    'Swagger Petstore',
    'pet',
    'store',
    'user',
  ])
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

test('an own export brings back what was deleted, and all of it follows its category again', async ({
  desktop: { page },
  user: _,
}) => {
  await createNestedApi(page)
  const { path } = await readWorkspace(page)
  const exported = await exportPublished(page, path)
  const { categories } = await readWorkspace(page)
  const top = categories.find(({ name }) => name === 'Top')
  await call(page, 'DELETE', `${path}/categories/${top?.id}`)
  await page.reload()

  await openMenu(page, 'API 문서')
  await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('tab', { name: 'Quorvane' }).click()
  await dialog.getByRole('textbox', { name: '원본 입력' }).fill(JSON.stringify(exported))
  await dialog.getByRole('button', { name: '문서 5건 반영' }).click()
  await page.getByText('새 카테고리 7개, 새 문서 5건을 생성했습니다.').waitFor()
  const again = await exportPublished(page, path)
  expect(again.categories).toEqual(exported.categories)

  const { categories: imported } = await readWorkspace(page)
  const settings = { baseUrl: 'https://new.example.com', headers: [header('X-A', 'new')] }
  const newTop = imported.find(({ name }) => name === 'Top')
  await call(page, 'PUT', `${path}/categories/${newTop?.id}/settings`, settings)
  const changed = await exportPublished(page, path)
  expect(
    changed.categories.map(({ path, baseUrl, documents }) => [
      path.join('/'),
      baseUrl,
      ...documents.map(({ headers }) => headers.map((row) => row.valueExample).join()),
    ]),
  ).toEqual([
    ['Top', 'https://new.example.com'],
    ['Top/Orders', 'https://new.example.com', 'new,own', 'new,own'],
    ['Top/Twin', 'https://one.example.com', 'new,own'],
    ['Top/Group', 'https://new.example.com'],
    ['Top/Group/Twin', 'https://new.example.com', 'new,own'],
    ['Top/Group (2)', 'https://two.example.com'],
    ['Top/Group (2)/Last', 'https://two.example.com', 'new,own'],
  ])
})

const header = (keyName: string, valueExample: string) => ({
  keyName,
  valueExample,
  description: '',
  sortOrder: 0,
})

const field = { required: true, defaultValue: '', enumValues: '', description: '', length: '' }

const BODIES: readonly Partial<DocumentPayload>[] = [
  {
    method: 'POST',
    requestBodyFormat: 'JSON',
    requestBodyRaw: '{\n  "items": [\n    {\n      "count": 2\n    }\n  ]\n}',
    requestFields: [
      { ...field, fieldName: 'items', type: 'ARRAY', exampleValue: '', depth: 0, sortOrder: 0 },
      { ...field, fieldName: 'count', type: 'NUMBER', exampleValue: '2', depth: 1, sortOrder: 1 },
    ],
  },
  { method: 'POST', requestBodyFormat: 'XML', requestBodyRaw: '<order><id>1</id></order>' },
]

/** Seven categories, of which three hold no document. */
async function createNestedApi(page: Page) {
  const workspace = await personalWorkspace(page)
  const path = `/api/workspaces/${workspace.id}`
  const create = async (name: string, parentId: number | null, baseUrl: string) => {
    const { id } = await call<Category>(page, 'POST', `${path}/categories`, { name, parentId })
    const headers = parentId === null ? [header('X-A', 'old')] : []
    await call(page, 'PUT', `${path}/categories/${id}/settings`, { baseUrl, headers })
    const guideContent = `<p>${name}</p>`
    await call(page, 'PUT', `${path}/categories/${id}/guide`, { guideContent })
    return id
  }
  const top = await create('Top', null, 'https://old.example.com')
  const orders = await create('Orders', top, '')
  const twin = await create('Twin', top, 'https://one.example.com')
  const group = await create('Group', top, '')
  const below = await create('Twin', group, '')
  const last = await create('Last', await create('Group', top, 'https://two.example.com'), '')
  for (const [index, categoryId] of [orders, orders, twin, below, last].entries()) {
    await addDocument(page, workspace, {
      title: `Document ${index}`,
      endpoint: `/things/${index}`,
      headers: [header('X-B', 'own')],
      categoryId,
      ...BODIES[index],
    })
  }
}

/** Publishes all documents, and exports "Top" from their page. */
async function exportPublished(page: Page, path: string): Promise<ExportBundle> {
  const { documents } = await readWorkspace(page)
  const sourceDocumentIds = documents.map(({ id }) => id)
  await call(page, 'POST', `${path}/shared-documents/publish-latest`, { sourceDocumentIds })
  // Else the page would export what it read a moment ago, until it hears of the change.
  await page.reload()
  await openMenu(page, '배포 문서')
  await page.locator('.share-page .app-tree-main', { hasText: 'Top' }).click()
  await page.getByRole('button', { name: '더보기', exact: true }).click()
  const saving = page.waitForEvent('download')
  await page.getByRole('menuitem', { name: 'Quorvane JSON' }).click()
  const text = await readFile(await (await saving).path(), 'utf8')
  // What each publication changes.
  return JSON.parse(text.replace(/"(publishedAt|versionNumber)": [^,\n]+/g, '"$1": null'))
}
