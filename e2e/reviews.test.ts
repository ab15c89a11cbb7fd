import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import type { DocumentDetail, DocumentPayload } from '../contract/api/documents.ts'
import type { DocumentDraftDetail } from '../contract/api/drafts.ts'
import type { Workspace, WorkspaceRole } from '../contract/api/workspaces.ts'
import { call } from './support/api.ts'
import type { Backend } from './support/backend.ts'
import {
  action,
  addDocument,
  edit,
  listed,
  open,
  openMenu,
  question,
  switchTo,
  workArea,
} from './support/docsPage.ts'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const TEAM_NAME = '파트너 API 운영팀'

const ORDERS = {
  title: 'Orders',
  documentType: 'API',
  method: 'POST',
  endpoint: '/orders',
  headers: Array.from({ length: 30 }, (_, index) => ({
    keyName: `X-Header-${index}`,
    valueExample: `value-${index}`,
    description: '',
    sortOrder: index,
  })),
  requestBodyFormat: 'XML',
  requestBodyRaw: '<order>\n  <id>7</id>\n</order>',
} satisfies Partial<DocumentPayload>

/** A new person who has joined the team and stands in it. */
async function join(
  backend: Backend,
  admin: Page,
  team: Workspace,
  page: Page,
  role: WorkspaceRole,
) {
  const { username: email } = await signUp(backend, page)
  await call(admin, 'POST', `/api/workspaces/${team.id}/invitations`, { email, role })
  const [invitation] = await call<{ id: number }[]>(page, 'GET', '/api/workspaces/invitations')
  await call(page, 'POST', `/api/workspaces/invitations/${invitation?.id}/accept`)
  await enter(page)
}

async function enter(page: Page) {
  await page.reload()
  await switchTo(page, TEAM_NAME)
  await page.locator('.app-switcher-trigger').getByText(TEAM_NAME).waitFor()
}

async function foundTeam(admin: Page) {
  const team = await call<Workspace>(admin, 'POST', '/api/workspaces', {
    name: TEAM_NAME,
    scope: 'TEAM',
    xmlEnabled: true,
  })
  const document = await addDocument(admin, team, ORDERS)
  await enter(admin)
  return { team, document }
}

const marked = (page: Page, kind: 'added' | 'removed') =>
  page.locator(`.review-preview .review-diff-${kind}`).allTextContents()

async function askToApprove(page: Page) {
  await page.getByRole('button', { name: '승인 후 문서함 반영' }).click()
  await question(page).waitFor()
}

const approve = (page: Page) =>
  question(page).getByRole('button', { name: '승인', exact: true }).click()

test('a change travels from its author over a reviewer to a reader', async ({
  backend,
  desktop: { page: reviewer },
  user: _,
  secondDesktop: { page: author },
  openDesktop,
}) => {
  const { page: reader } = await openDesktop()
  const { team } = await foundTeam(reviewer)
  await join(backend, reviewer, team, author, 'WORKER')
  await join(backend, reviewer, team, reader, 'VIEWER')

  await openMenu(reviewer, '변경 검토')
  await reviewer.getByText('검토할 요청이 없습니다').waitFor()
  await openMenu(reader, 'API 문서')
  await listed(reader, 'Orders').click()
  await workArea(reader).getByRole('cell', { name: 'value-12' }).waitFor()
  const readingPane = workArea(reader).locator('.docs-content-area')
  await readingPane.evaluate((pane) => pane.scrollTo({ top: 400, behavior: 'instant' }))

  await edit(author, 'Orders')
  await workArea(author).locator('[value="value-12"]').fill('changed-12')
  await workArea(author).getByPlaceholder('노드 설명...').last().fill('주문 번호')
  await action(author, '수정본 저장').click()
  await action(author, '검토 요청').click()
  await author.getByLabel('검토 요청 메모').fill('헤더와 설명을 봐 주세요')
  await author.getByRole('button', { name: '메모 남기고 검토 요청' }).click()

  await reviewer.getByText('헤더와 설명을 봐 주세요').waitFor()
  await reviewer.getByText('기준 버전과 비교').waitFor()
  await waitFor(async () =>
    expect(await marked(reviewer, 'added')).toEqual([
      expect.stringContaining('changed-12'),
      expect.stringContaining('The element id: 주문 번호'),
    ]),
  )
  expect(await marked(reviewer, 'removed')).toEqual([expect.stringContaining('value-12')])
  await askToApprove(reviewer)
  await approve(reviewer)
  await reviewer.getByText('검토할 요청이 없습니다').waitFor()

  await workArea(reader).getByRole('cell', { name: 'changed-12' }).waitFor()
  await waitFor(async () => expect(await readingPane.evaluate((pane) => pane.scrollTop)).toBe(400))
})

test('what a reviewer reads stays until they have decided, or hear why it went', async ({
  backend,
  desktop: { page },
  user: _,
  secondDesktop: { page: author },
}) => {
  const { team, document } = await foundTeam(page)
  await join(backend, page, team, author, 'EDITOR')
  const path = `/api/documents/${document.id}`
  const { id } = await call<DocumentDraftDetail>(author, 'POST', `${path}/drafts/start`)
  const propose = async (description: string) => {
    await call(author, 'PUT', `/api/drafts/${id}`, { ...ORDERS, description })
    await call(author, 'POST', `/api/drafts/${id}/request-review`, { comment: '확인 부탁' })
  }
  const official = () => call<DocumentDetail>(page, 'GET', path)
  for (const comment of ['다른 요청', '또 다른 요청']) {
    const newDraft = `/api/workspaces/${team.id}/drafts/new`
    const other = await call<DocumentDraftDetail>(author, 'POST', newDraft)
    await call(author, 'POST', `/api/drafts/${other.id}/request-review`, { comment })
  }
  await propose('Withdrawn')

  await openMenu(page, '변경 검토')
  await waitFor(async () => expect(await marked(page, 'added')).toEqual(['Withdrawn']))
  const firstRow = async () => (await page.locator('.review-queue-item').first().boundingBox())?.y
  const place = await firstRow()
  await askToApprove(page)
  await call(author, 'POST', `/api/drafts/${id}/cancel-review-request`)
  await page.getByRole('dialog').getByText('취소·반려되었거나').waitFor()
  await page.getByRole('button', { name: '확인', exact: true }).click()
  await page.getByText('검토할 요청을 선택하세요').waitFor()

  await propose('Seen')
  await waitFor(async () => expect(await marked(page, 'added')).toEqual(['Seen']))
  await askToApprove(page)
  const { latestVersionNumber } = await official()
  await call(page, 'PUT', path, {
    document: { ...ORDERS, endpoint: '/bills', expectedLatestVersionNumber: latestVersionNumber },
  })
  await approve(page)
  await page.getByRole('alert').getByText('검토 요청의 내용이 변경되었습니다.').waitFor()
  // Until then, the new comparison would take the next press.
  await page.locator('.review-detail').getByText('/bills').waitFor()
  expect(await firstRow()).toBe(place)
  expect((await official()).description).toBe('')

  await askToApprove(page)
  await call(author, 'POST', `/api/drafts/${id}/merge`)
  await page.getByText('이 검토 요청은 승인되어').waitFor()
  await question(page).waitFor({ state: 'detached' })
  expect(await marked(page, 'added')).toEqual(['Seen'])

  const queue = page.locator('.review-queue-item')
  // Its first row is still the approved one.
  await waitFor(async () => expect(await queue.count()).toBe(2))
  await queue.first().click()
  for (const place of ['.review-detail', '.review-center-panels']) {
    await askToApprove(page)
    await approve(page)
    await page.getByText('문서 검토 요청을 승인했습니다.').waitFor()
    await page.locator(`${place}:focus`).waitFor()
  }
})

test('in a small window the old and the new text of a change are read whole, and together', async ({
  openDesktop,
  backend,
}) => {
  const { page } = await openDesktop()
  await signUp(backend, page)
  await page.setViewportSize({ width: 960, height: 700 })
  const { document } = await foundTeam(page)
  const propose = async (word: string) => {
    const path = `/api/documents/${document.id}`
    const { id } = await call<DocumentDraftDetail>(page, 'POST', `${path}/drafts/start`)
    const description = `How long the shopper has had this account, ${word}. `.repeat(8)
    const field = { fieldName: 'accountAge', type: 'STRING', depth: 0, section: 'REQUEST' }
    const requestFields = [{ ...field, description, sortOrder: 0 }]
    const values = { ...ORDERS, headers: [], requestBodyFormat: 'JSON', requestBodyRaw: '' }
    await call(page, 'PUT', `/api/drafts/${id}`, { ...values, requestFields })
    await call(page, 'POST', `/api/drafts/${id}/request-review`, { comment: word })
    return () => call(page, 'POST', `/api/drafts/${id}/merge`)
  }
  const expectReadable = async (pane: Locator) => {
    const table = pane.getByRole('table', { name: '요청 본문 필드' })
    await table.locator('.review-diff-added').waitFor()
    const hidden = await table.evaluate(({ parentElement: frame }) =>
      frame ? frame.scrollWidth - frame.clientWidth : Number.NaN,
    )
    expect(hidden).toBe(0)
    const { height = Number.NaN } = (await table.boundingBox()) ?? {}
    expect(height).toBeLessThan((await pane.boundingBox())?.height ?? 0)
  }

  await (await propose('in days'))()
  await (await propose('in weeks'))()
  await propose('in months')
  await openMenu(page, '변경 검토')
  await expectReadable(page.locator('.review-detail-body'))
  await openMenu(page, 'API 문서')
  await open(page, 'Orders')
  await action(page, '버전 보기').click()
  await expectReadable(page.locator('.review-comparison-scroll'))
})
