import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { call } from './support/api.ts'
import { enterNewTeam, join, openMenu, question, switchTo, tab } from './support/docsPage.ts'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'

const permissions = (page: Page) => page.getByRole('dialog', { name: '세부 권한' })
const tick = (page: Page, name: string) => permissions(page).getByRole('checkbox', { name })

async function openMembers(page: Page): Promise<void> {
  await openMenu(page, '설정')
  await page.getByRole('tab', { name: '멤버 및 권한' }).click()
}

async function save(page: Page): Promise<void> {
  await permissions(page).getByRole('button', { name: '권한 저장' }).click()
  await permissions(page).getByText('권한을 저장했습니다.').waitFor()
}

test('two administrators grant side by side, until one of them is none', async ({
  backend,
  openDesktop,
}) => {
  const [{ page: a }, { page: b }, { page: viewer }] = await Promise.all([
    openDesktop(),
    openDesktop(),
    openDesktop(),
  ])
  const [, userB, userViewer] = await Promise.all([
    signUp(backend, a, '한서윤'),
    signUp(backend, b, '오지훈'),
    signUp(backend, viewer, '박서준'),
  ])
  const team = await enterNewTeam(a)
  const path = `/api/workspaces/${team.id}`
  await join(a, team, b, { email: userB.username, role: 'ADMIN' })
  await join(a, team, viewer, { email: userViewer.username, role: 'VIEWER' })
  const { id } = await call<{ id: number }>(a, 'POST', `${path}/categories`, {
    name: '주문',
    parentId: null,
  })
  await call(a, 'POST', `${path}/categories`, { name: '결제', parentId: null })
  const drafts = viewer.locator('#workspace-navigation').getByRole('button', { name: '변경안' })
  expect(await drafts.count()).toBe(0)

  for (const page of [a, b]) {
    await openMembers(page)
    await page.getByRole('button', { name: '세부 권한' }).click()
    await tick(page, '박서준 canEdit').waitFor()
  }
  await tick(a, '박서준 canEdit').check()
  await save(a)
  await drafts.waitFor()
  await tick(b, '박서준 canReview').check()
  await save(b)
  expect(await tick(b, '박서준 canEdit').isChecked()).toBe(true)
  expect(await tick(b, '박서준 canReview').isChecked()).toBe(true)

  // The role is taken away under an open dialog with an open question.
  await tick(b, '박서준 canPublish').check()
  await permissions(b).getByRole('button', { name: '결제' }).click()
  await question(b).waitFor()
  await a.keyboard.press('Escape')
  const row = a.getByRole('listitem').filter({ hasText: '오지훈' })
  await row.getByRole('button', { name: '권한 변경' }).click()
  await a.getByLabel('변경할 권한').selectOption('EDITOR')
  await a.getByRole('button', { name: '권한 적용' }).click()

  await b.locator('#workspace-navigation [aria-current]', { hasText: 'API 문서' }).waitFor()
  const notice = b.getByRole('dialog', { name: '"설정" 화면을 더 이상 열 수 없습니다.' })
  await notice.getByRole('button', { name: '확인' }).click()
  await b.locator('.app-dialog').waitFor({ state: 'detached' })
  await b.locator('main:focus').waitFor()
  const grants = `${path}/resource-permissions?targetType=CATEGORY&targetId=${id}`
  await expect(call(b, 'PUT', grants, { members: [] })).rejects.toThrow('관리자')

  // The keys go on at the next member.
  await a.getByLabel('변경할 권한').waitFor({ state: 'detached' })
  await row.getByRole('button', { name: '내보내기' }).press('Enter')
  await question(a).getByRole('button', { name: '내보내기' }).click()
  await a.locator('.admin-member:focus-within', { hasText: '박서준' }).waitFor()
})

test('the settings are not left with an unsaved switch or tick, unless the user agrees', async ({
  desktop: { page },
  user: _,
}) => {
  await enterNewTeam(page)
  await openMenu(page, 'API 테스트')
  await page.getByRole('button', { name: '새 요청 추가' }).click()
  await openMenu(page, '설정')
  const answer = (name: string) => question(page).getByRole('button', { name }).click()
  const xml = page.getByRole('switch', { name: 'XML' })
  await xml.click()
  for (const leave of [
    () => openMenu(page, '대시보드'),
    () => tab(page, '새 요청').click(),
    () => switchTo(page, '한지민의 워크스페이스'),
  ]) {
    await leave()
    await answer('취소')
    expect(await xml.isChecked()).toBe(true)
  }
  await page.getByRole('button', { name: '변경 취소' }).click()

  await openMembers(page)
  await page.getByRole('button', { name: '세부 권한' }).click()
  await page.getByRole('tab', { name: 'AI·Git 연동' }).click()
  await permissions(page).getByRole('checkbox', { disabled: false }).first().click()
  await page.keyboard.press('Escape')
  await openMenu(page, '대시보드')
  await answer('이동')
  await page.locator('.app-dashboard').waitFor()
  await openMenu(page, '설정')
  await xml.waitFor()
})
