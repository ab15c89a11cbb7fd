import type { Page } from 'playwright-core'
import type { DocumentDetail, DocumentPayload } from '../../contract/api/documents.ts'
import type {
  InvitationCreateBody,
  Workspace,
  WorkspaceMember,
} from '../../contract/api/workspaces.ts'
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
  await open(page, title)
  await action(page, '수정 시작').click()
  await titleField(page).waitFor()
}

/** Leaves the text as the unsaved title of a new personal document. */
export async function typeUnsaved(page: Page, text: string): Promise<void> {
  await addDocument(page, await personalWorkspace(page), { title: 'Orders' })
  await edit(page, 'Orders')
  await titleField(page).fill(text)
}

export const tab = (page: Page, name: string) =>
  page.locator('.app-recent-tab-open').filter({ hasText: name })

/** Whether the window would ask before it closes. */
export const holdsWindow = (page: Page) =>
  page.evaluate(() => !window.dispatchEvent(new Event('beforeunload', { cancelable: true })))

/** Waits until the work area says so. */
export const told = (page: Page, text: string) => workArea(page).getByText(text).first().waitFor()

export async function open(page: Page, name: string): Promise<void> {
  await listed(page, name).click()
  await workArea(page).getByRole('heading', { name, exact: true }).first().waitFor()
}

/** Chooses from the strip's menu, and agrees to the question. */
export async function destroy(page: Page, name: string): Promise<void> {
  await action(page, '더보기').click()
  await page.getByRole('menuitem', { name, exact: true }).click()
  await question(page).getByRole('button', { name: '삭제' }).click()
}

export async function requestReview(page: Page, memo: string): Promise<void> {
  await action(page, '검토 요청').click()
  await page.getByRole('dialog').getByLabel('검토 요청 메모').fill(memo)
  await page.getByRole('button', { name: '메모 남기고 검토 요청' }).click()
  await action(page, '검토요청 취소').waitFor()
}

/** A new team, which is then the active workspace. */
export async function enterNewTeam(page: Page): Promise<Workspace> {
  const body = { name: '운영팀', scope: 'TEAM' }
  const team = await call<Workspace>(page, 'POST', '/api/workspaces', body)
  await enter(page, team)
  return team
}

/** Makes the user of `guest` a member, there, and gives the id of the membership. */
export async function join(
  admin: Page,
  team: Workspace,
  guest: Page,
  invitation: InvitationCreateBody,
): Promise<number | undefined> {
  const path = `/api/workspaces/${team.id}`
  const { id } = await call<{ id: number }>(admin, 'POST', `${path}/invitations`, invitation)
  await call(guest, 'POST', `/api/workspaces/invitations/${id}/accept`)
  await enter(guest, team)
  const members = await call<WorkspaceMember[]>(admin, 'GET', `${path}/members`)
  return members.find(({ username }) => username === invitation.email)?.id
}

async function enter(page: Page, { name }: Workspace): Promise<void> {
  await page.reload()
  await switchTo(page, name)
  await page.locator('.app-switcher-trigger').getByText(name).waitFor()
}

/** Up to the question for its type. */
export async function beginNewDocument(page: Page): Promise<void> {
  await shown(page).getByRole('button', { name: '새로 만들기' }).click()
  await page.getByRole('menuitem', { name: '미분류 문서 추가' }).click()
}
