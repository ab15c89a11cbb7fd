import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Category } from '../contract/api/categories.ts'
import type { DocumentSummary } from '../contract/api/documents.ts'
import type { Workspace } from '../contract/api/workspaces.ts'
import { call } from './support/api.ts'
import { test } from './support/test.ts'

async function readWorkspace(page: Page) {
  const [workspace] = await call<Workspace[]>(page, 'GET', '/api/workspaces')
  const path = `/api/workspaces/${workspace?.id}`
  return {
    documents: await call<DocumentSummary[]>(page, 'GET', `${path}/documents`),
    categories: await call<Category[]>(page, 'GET', `${path}/categories`),
  }
}

test('OpenAPI and Postman files arrive as their preview says', async ({
  desktop: { page },
  user,
}) => {
  expect(user.id).toBeGreaterThan(0)
  await page.locator('#workspace-navigation').getByRole('button', { name: 'API 문서' }).click()
  const before = await readWorkspace(page)
  const dialog = page.getByRole('dialog')
  const source = dialog.locator('[role=textbox]:focus')
  const figure = (label: string) => dialog.locator('dl > div', { hasText: label }).locator('dd')

  await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
  await source.waitFor()
  await dialog.locator('input[type=file]').setInputFiles('e2e/fixtures/petstore.yaml')
  await dialog.getByRole('button', { name: '문서 20건 반영' }).waitFor()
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
  const collection = 'e2e/fixtures/petstore.postman_collection.json'
  await dialog.locator('input[type=file]').setInputFiles(collection)
  await dialog.getByRole('button', { name: '문서 20건 반영' }).click()
  await page.getByText('새 문서 20건을 생성했습니다.').waitFor()
  const afterPostman = await readWorkspace(page)
  expect(afterPostman.documents.length - afterOpenApi.documents.length).toBe(20)
  expect(afterPostman.categories.map(({ name }) => name)).toEqual(['pet', 'store', 'user'])
})
