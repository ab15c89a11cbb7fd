/*
 * Drives the document editor in a browser and checks through the API what its saves have stored.
 * The first test follows descriptions on an XML body through save, reload and the cURL preview;
 * the second carries headers from one document to another by way of a template. Both rely on a
 * success message before they read the backend.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { call } from '../support/api.ts'
import {
  action,
  addDocument,
  edit,
  personalWorkspace,
  told,
  workArea,
} from '../support/docsPage.ts'
import { test } from '../support/test.ts'

const region = (page: Page, name: string) =>
  workArea(page).getByRole('region', { name, exact: true })

async function save(page: Page): Promise<void> {
  await action(page, '저장').click()
  await told(page, '문서가 저장되었습니다.')
}

test('descriptions on the XML starter template are stored, make a version and are never sent', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const settings = { ...workspace, xmlEnabled: true, publicShareDomain: '' }
  await call(page, 'PUT', `/api/workspaces/${workspace.id}/settings`, settings)
  const { id } = await addDocument(page, workspace, { title: 'Members' })
  await page.reload()
  await edit(page, 'Members')
  await action(page, 'XML 시작 템플릿 적용').click()
  await action(page, '수정 시작').click()
  await save(page)

  // The sequences -- and --> are not allowed inside an XML comment, so this text would break the
  // body if it were written there unescaped.
  const text = 'a -- b < c -->'
  // A locator looks its element up on each use, so this one still works after the reload below.
  const description = region(page, '요청 본문').getByLabel('설명', { exact: true }).first()
  await action(page, '수정 시작').click()
  await description.fill(text)
  await save(page)
  // Creation, the template and the description make one version each.
  expect(await call(page, 'GET', `/api/documents/${id}/versions`)).toHaveLength(3)

  await page.reload()
  await edit(page, 'Members')
  expect(await description.inputValue()).toBe(text)
  // Loading the stored description must not count as an edit.
  expect(await action(page, '저장').isDisabled()).toBe(true)
  const curl = await workArea(page).getByRole('tabpanel', { name: 'cURL' }).textContent()
  expect(curl).toContain('<soapenv:Envelope')
  expect(curl).not.toContain('<!--')
})

test('headers saved as a template come below those of another document', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const header = (keyName: string) => ({
    keyName,
    valueExample: '1',
    description: '',
    sortOrder: 0,
  })
  await addDocument(page, workspace, { title: 'First', headers: [header('X-Team')] })
  const { id } = await addDocument(page, workspace, { title: 'Second', headers: [header('X-Own')] })
  await edit(page, 'First')
  await action(page, '템플릿 저장').click()
  await page.getByLabel('템플릿명').fill('Team')
  await page.keyboard.press('Enter')
  await told(page, '"Team" 헤더 템플릿을 저장했습니다.')

  await edit(page, 'Second')
  await action(page, '불러오기').click()
  await page.getByRole('dialog').getByRole('button', { name: '헤더에 추가' }).click()
  await save(page)
  // Arrays must match in length and order here, so X-Team has to come second although both headers
  // were given sortOrder 0.
  expect(await call(page, 'GET', `/api/documents/${id}`)).toMatchObject({
    headers: [{ keyName: 'X-Own' }, { keyName: 'X-Team', valueExample: '1' }],
  })
})
