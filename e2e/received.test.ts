import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { DocumentDetail } from '../contract/api/documents.ts'
import type { BatchPublishResult } from '../contract/api/published.ts'
import type { Workspace, WorkspaceInvitation } from '../contract/api/workspaces.ts'
import { call } from './support/api.ts'
import { atRest } from './support/atRest.ts'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const LONG_NAME = '박민서 (파트너 정산 운영팀)'

const menu = (page: Page, name: string) =>
  page.locator('#workspace-navigation').getByRole('button', { name })

function settlementDocument(description: string) {
  const responseFields = Array.from({ length: 60 }, (_, index) => ({
    fieldName: `amount${index}`,
    type: 'STRING',
    depth: 0,
  }))
  return {
    title: '정산 조회',
    description,
    documentType: 'API',
    status: 'PUBLISHED',
    method: 'GET',
    endpoint: '/settlements',
    responseBodyFormat: 'JSON',
    responseFields,
  }
}

/** The user of the page publishes one document and shares it. */
async function share(sender: Page, target: object) {
  const [own] = await call<Workspace[]>(sender, 'GET', '/api/workspaces')
  const workspace = `/api/workspaces/${own?.id}`
  const { id } = await call<DocumentDetail>(sender, 'POST', `${workspace}/documents`, {
    document: settlementDocument('첫 번째 설명'),
  })
  const publish = () =>
    call<BatchPublishResult>(sender, 'POST', `${workspace}/shared-documents/publish-latest`, {
      sourceDocumentIds: [id],
    })
  const publishedDocumentIds = (await publish()).items.map((item) => item.publishedDocumentId)
  await call(sender, 'POST', `${workspace}/shared-documents/shares`, {
    publishedDocumentIds,
    sourceType: 'DOCUMENT',
    ...target,
  })
  return async function publishAgain(description: string) {
    await call(sender, 'PUT', `/api/documents/${id}`, {
      document: { ...settlementDocument(description), expectedLatestVersionNumber: 1 },
    })
    await publish()
  }
}

test('a partner accepts, and reads the next version where they stand', async ({
  backend,
  desktop,
  user,
  secondDesktop: { page: sender },
}) => {
  const partner = desktop.page
  await signUp(backend, sender, LONG_NAME)
  await menu(partner, '받은 문서').click()
  await menu(sender, '공유 버전 현황').click()
  const publishAgain = await share(sender, { targetType: 'USER', targetEmail: user.username })
  await sender.getByRole('cell', { name: '대기 1' }).waitFor()

  await partner.getByRole('button', { name: '수락 대기 1건' }).press('Enter')
  await partner.getByRole('button', { name: '정산 조회 공유 요청 수락' }).press('Enter')
  await sender.getByRole('cell', { name: '수락 1' }).waitFor()
  const tree = partner.getByRole('group', { name: '받은 문서 목록' })
  await tree.getByRole('button', { name: `${LONG_NAME}의 워크스페이스 1` }).press('Enter')
  await tree.getByRole('button', { name: '정산 조회' }).press('Enter')
  const endOf = (part: string) =>
    partner.locator(part).evaluate((element) => element.getBoundingClientRect().bottom)
  await partner.getByText('최근 공유').waitFor()
  // The time of sharing takes no line of its own below the actions.
  expect((await endOf('.docs-section-strip')) - (await endOf('.docs-strip-actions'))).toBeLessThan(
    20,
  )
  await partner.setViewportSize({ width: 960, height: 640 })
  await partner.evaluate(() => window.quorvaneDesktop?.setAppLanguage('en'))
  await partner.getByText('Sharing information').waitFor()
  expect(await endOf('.share-origin')).toBeLessThanOrEqual(235)
  await partner.setViewportSize({ width: 768, height: 640 })
  const areCut = await partner
    .locator('.docs-breadcrumb, .share-origin')
    .evaluateAll((lines) => lines.map((line) => line.scrollWidth > line.clientWidth))
  expect(areCut).toEqual([false, false])
  await partner.evaluate(() => window.quorvaneDesktop?.setAppLanguage('ko'))
  await partner.setViewportSize({ width: 1440, height: 900 })
  await partner.getByRole('button', { name: '응답 본문' }).press('Enter')
  const field = partner.getByRole('cell', { name: 'amount50', exact: true })
  const placeOfField = async () => Math.round((await field.boundingBox())?.y ?? Number.NaN)
  await field.hover()
  const place = await atRest(partner, placeOfField)

  await publishAgain('두 번째 설명')
  await partner.getByText('배포 버전 v2', { exact: true }).waitFor()
  await partner.getByText('두 번째 설명').waitFor()
  await tree.getByText('갱신 필요').waitFor({ state: 'detached' })
  await waitFor(async () => expect(await placeOfField()).toBe(place))
})

test('two administrators answer the same request at once', async ({
  backend,
  desktop,
  user: _first,
  secondDesktop: { page: sender },
  openDesktop,
}) => {
  const { page: second } = await openDesktop()
  const { username } = await signUp(backend, second)
  await signUp(backend, sender, '박민서')
  const team = await call<Workspace>(desktop.page, 'POST', '/api/workspaces', {
    name: '정산팀',
    scope: 'TEAM',
  })
  await call(desktop.page, 'POST', `/api/workspaces/${team.id}/invitations`, {
    email: username,
    role: 'ADMIN',
  })
  const [invited] = await call<WorkspaceInvitation[]>(second, 'GET', '/api/workspaces/invitations')
  await call(second, 'POST', `/api/workspaces/invitations/${invited?.id}/accept`)
  await share(sender, { targetType: 'WORKSPACE', targetWorkspaceId: team.id })

  const admins = [desktop.page, second]
  const accept = (admin: Page) => admin.getByRole('button', { name: '정산 조회 공유 요청 수락' })
  // Neither answer reaches the server before both have been sent.
  const held: (() => Promise<void>)[] = []
  for (const admin of admins) {
    await admin.reload()
    await admin.locator('.app-switcher-trigger').click()
    await admin.getByRole('dialog').getByText('정산팀').click()
    await admin.locator('.app-switcher-trigger').getByText('정산팀').waitFor()
    await menu(admin, '받은 문서').click()
    await menu(admin, '받은 문서').getByText('1', { exact: true }).waitFor()
    await admin.getByRole('button', { name: '수락 대기 1건' }).click()
    await admin.route('**/requests/accept', (route) => void held.push(() => route.fallback()))
    await accept(admin).click()
  }
  await waitFor(() => expect(held).toHaveLength(2))
  await Promise.all(held.map((release) => release()))

  for (const admin of admins) {
    await admin.getByRole('button', { name: '박민서의 워크스페이스 1' }).waitFor()
    await admin.getByRole('article').waitFor({ state: 'detached' })
    await waitFor(async () => expect(await menu(admin, '받은 문서').innerText()).toBe('받은 문서'))
    expect(await admin.getByRole('main').getByRole('alert').count()).toBe(0)
  }
})
