import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { PublicLinkCreateResult } from '../contract/api/links.ts'
import type { BatchPublishResult } from '../contract/api/published.ts'
import type { WorkspaceSettingsBody } from '../contract/api/workspaces.ts'
import { APP_LANGUAGE_STORAGE_KEY } from '../ui/core/language/languageStore.ts'
import { call } from './support/api.ts'
import { addDocument, openMenu, personalWorkspace } from './support/docsPage.ts'
import { lookAtPicture, savedReport } from './support/reportFile.ts'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'

const PDF = 'PDF 다운로드'
const RED_LOGO = `data:image/svg+xml;base64,${btoa(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><rect width="9" height="9" fill="red"/></svg>',
)}`

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const row = (page: Page, name: string) =>
  page.locator('.share-page .app-tree-main', { hasText: name }).filter({ visible: true })

/** In the category "Orders" of the user's own workspace. */
async function publish(page: Page, ...titles: readonly string[]) {
  const workspace = await personalWorkspace(page)
  const path = `/api/workspaces/${workspace.id}`
  const category = await call<{ id: number }>(page, 'POST', `${path}/categories`, {
    name: 'Orders',
  })
  const sourceDocumentIds: number[] = []
  for (const title of titles) {
    sourceDocumentIds.push(
      (await addDocument(page, workspace, { title, categoryId: category.id })).id,
    )
  }
  const { items } = await call<BatchPublishResult>(
    page,
    'POST',
    `${path}/shared-documents/publish-latest`,
    { sourceDocumentIds },
  )
  return {
    path,
    sourceDocumentIds,
    publishedDocumentIds: items.map((item) => item.publishedDocumentId),
  }
}

async function exportFromMenu(page: Page) {
  await button(page, '더보기').click()
  await page.getByRole('menuitem', { name: PDF }).click()
}

test('owner, partner and visitor each save the document under the brand that they see', async ({
  backend,
  desktop,
  user,
  openDesktop,
  openPage,
}) => {
  const partner = desktop.page
  const owner = (await openDesktop()).page
  await signUp(backend, owner, '박민서')
  const { path, publishedDocumentIds } = await publish(owner, '정산 조회')
  const expectReport = async (
    page: Page,
    press: () => Promise<void>,
    brand: string,
    colour: string,
  ) => {
    const { name, pictures } = await savedReport(page, press)
    expect(name).toMatch(new RegExp(`^${brand}-document-정산-조회-\\d{8}-\\d{4}\\.pdf$`))
    expect(pictures).toHaveLength(3)
    expect(await lookAtPicture(page, pictures[0], 270, 254)).toEqual({
      size: '2480 × 3508',
      colour,
    })
  }

  await openMenu(owner, '배포 문서')
  await row(owner, 'Orders').click()
  await button(owner, '정산 조회').click()
  await owner.getByRole('heading', { name: '정산 조회' }).waitFor()
  await expectReport(owner, () => exportFromMenu(owner), 'quorvane', '#00f')

  const settings: WorkspaceSettingsBody = {
    xmlEnabled: false,
    brandingName: 'A/B Corp',
    brandingLogoDataUrl: RED_LOGO,
    hideQuorvaneBranding: true,
    publicShareDomain: '',
  }
  const { id } = await personalWorkspace(partner)
  await call(partner, 'PUT', `/api/workspaces/${id}/settings`, settings)
  await call(owner, 'POST', `${path}/shared-documents/shares`, {
    publishedDocumentIds,
    sourceType: 'DOCUMENT',
    targetType: 'USER',
    targetEmail: user.username,
  })
  await partner.reload()
  await partner.locator('#workspace-navigation').getByRole('button', { name: '받은 문서' }).click()
  await button(partner, '수락 대기 1건').click()
  await button(partner, '정산 조회 공유 요청 수락').click()
  await row(partner, '박민서의 워크스페이스').waitFor()
  await partner.getByRole('searchbox').fill('정산')
  await row(partner, '정산 조회').click()
  await partner.getByRole('heading', { name: '정산 조회' }).waitFor()
  await expectReport(partner, () => button(partner, PDF).click(), 'A-B-Corp', '#f00')

  const link = {
    targetType: 'DOCUMENT',
    publishedDocumentIds,
    label: '정산',
    password: 'sesame',
    expiresAt: null,
  }
  const { token } = await call<PublicLinkCreateResult>(owner, 'POST', `${path}/public-links`, link)
  const visitor = await openPage()
  await visitor.addInitScript((key) => localStorage.setItem(key, 'ko'), APP_LANGUAGE_STORAGE_KEY)
  await visitor.goto(`${backend.url}/public/docs/${token}`)
  await visitor.locator('[type="password"]').fill('sesame')
  await visitor.keyboard.press('Enter')
  await visitor.getByRole('searchbox').fill('조회')
  await visitor.locator('.app-tree').getByRole('button', { name: '정산 조회' }).click()
  await expectReport(visitor, () => button(visitor, PDF).click(), 'quorvane', '#00f')
})

test('a document that is deleted during the export of its category leaves no file', async ({
  desktop: { page },
  user: _,
}) => {
  const { sourceDocumentIds, publishedDocumentIds } = await publish(page, 'Kept', 'Deleted')
  const spinner = button(page, '더보기').locator('.app-spinner')
  let downloads = 0
  page.on('download', () => downloads++)
  await openMenu(page, '배포 문서')
  await row(page, 'Orders').click()
  await page.route(`**/shared-documents/${publishedDocumentIds[1]}`, async (route) => {
    await spinner.waitFor()
    await call(page, 'DELETE', `/api/documents/${sourceDocumentIds[1]}`)
    await route.fallback()
  })
  await exportFromMenu(page)
  await page.getByRole('alert').filter({ hasText: '찾을 수 없습니다.' }).waitFor()
  await spinner.waitFor({ state: 'detached' })
  await button(page, 'Deleted').waitFor({ state: 'detached' })

  const { pictures } = await savedReport(page, () => exportFromMenu(page))
  expect(pictures).toHaveLength(3)
  expect(downloads).toBe(1)
})

test('a report goes on while another menu is open, where it is saved or its failure told', async ({
  desktop: { page },
  user: _,
}) => {
  const { sourceDocumentIds, publishedDocumentIds } = await publish(page, 'Kept', 'Deleted')
  const exportAndLeave = async () => {
    await openMenu(page, '배포 문서')
    await row(page, 'Orders').click()
    await exportFromMenu(page)
    await openMenu(page, '대시보드')
  }
  const answering = `**/shared-documents/${publishedDocumentIds[1]}`
  await page.route(answering, async (route) => {
    await page.locator('.share-page').waitFor({ state: 'detached' })
    await page.getByText('PDF를 만들고 있어요').waitFor()
    await route.fallback()
  })
  const { pictures } = await savedReport(page, exportAndLeave)
  expect(pictures).toHaveLength(4)

  // Else it would take what it has just read.
  await page.reload()
  await page.route(answering, async (route) => {
    await call(page, 'DELETE', `/api/documents/${sourceDocumentIds[1]}`)
    await route.fallback()
  })
  await exportAndLeave()
  await page.getByRole('dialog').getByText('찾을 수 없습니다.').waitFor()
})
