import type { Page } from 'playwright-core'
import type { DocumentDetail, DocumentPayload } from '../../contract/api/documents.ts'
import type { Workspace } from '../../contract/api/workspaces.ts'
import { call } from './api.ts'

/** Hidden documents pages hold the same controls as the one on screen. */
const shown = (page: Page) => page.locator('.workspace-page').filter({ visible: true })

export const workArea = (page: Page) => shown(page).locator('.docs-work-area')
export const titleField = (page: Page) => workArea(page).getByLabel('문서 제목')
export const question = (page: Page) => page.getByRole('alertdialog')
export const action = (page: Page, name: string) =>
  workArea(page).getByRole('button', { name, exact: true })

/** A row of the tree or of the drafts list. */
export const listed = (page: Page, name: string) =>
  shown(page).getByRole('complementary').first().getByText(name, { exact: true })

/** Opens every category of the tree that holds something. */
export async function unfoldTree(page: Page): Promise<void> {
  await shown(page).locator('.docs-tree').waitFor()
  const closed = shown(page).locator('.app-tree-toggle[aria-expanded="false"]')
  while ((await closed.count()) > 0) await closed.first().click()
}

export const openMenu = (page: Page, name: string) =>
  page.locator('#workspace-navigation').getByRole('button', { name, exact: true }).click()

export async function switchTo(page: Page, workspaceName: string): Promise<void> {
  await page.locator('.app-switcher-trigger').click()
  await page.getByRole('dialog').getByRole('button', { name: workspaceName }).click()
}

export async function personalWorkspace(page: Page): Promise<Workspace> {
  const workspaces = await call<Workspace[]>(page, 'GET', '/api/workspaces')
  const own = workspaces.find((one) => one.scope === 'PERSONAL' && !one.sampleWorkspace)
  if (!own) throw new Error('The user has no personal workspace')
  return own
}

/** An official document with its first version. In a team it goes through a draft and its approval. */
export async function addDocument(
  page: Page,
  workspace: Workspace,
  values: Partial<DocumentPayload>,
): Promise<DocumentDetail> {
  const path = `/api/workspaces/${workspace.id}`
  const document = { documentType: 'API', method: 'GET', endpoint: '/orders', ...values }
  if (workspace.scope === 'PERSONAL') return call(page, 'POST', `${path}/documents`, { document })
  const query = values.categoryId ? `?categoryId=${values.categoryId}` : ''
  const { id } = await call<{ id: number }>(page, 'POST', `${path}/drafts/new${query}`)
  await call(page, 'PUT', `/api/drafts/${id}`, document)
  await call(page, 'POST', `/api/drafts/${id}/request-review`, { comment: 'first' })
  const merged = await call<DocumentDetail>(page, 'POST', `/api/drafts/${id}/merge`)
  await call(page, 'POST', `/api/drafts/${id}/hide-from-drafts`)
  return merged
}

/** Opens the document from the tree, and then its editor; in a team that of its draft. */
export async function edit(page: Page, title: string): Promise<void> {
  await openMenu(page, 'API 문서')
  await listed(page, title).click()
  await workArea(page).getByRole('heading', { name: title, exact: true }).waitFor()
  await action(page, '수정 시작').click()
  await titleField(page).waitFor()
}

/** Leaves the text as the unsaved title of a new personal document. */
export async function typeUnsaved(page: Page, text: string): Promise<void> {
  await addDocument(page, await personalWorkspace(page), { title: 'Orders' })
  await edit(page, 'Orders')
  await titleField(page).fill(text)
}
