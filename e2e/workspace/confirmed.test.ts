import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Category } from '../../contract/api/categories.ts'
import type {
  DocumentDetail,
  DocumentSummary,
  DocumentVersion,
} from '../../contract/api/documents.ts'
import type { DocumentDraft, DocumentDraftDetail } from '../../contract/api/drafts.ts'
import type { Workspace } from '../../contract/api/workspaces.ts'
import { call } from '../support/api.ts'
import type { Backend } from '../support/backend.ts'
import {
  action,
  addDocument,
  destroy,
  enterNewTeam,
  join,
  listed,
  open,
  openMenu,
  question,
  titleField,
  told,
  workArea,
} from '../support/docsPage.ts'
import { test } from '../support/test.ts'
import { signUp } from '../support/users.ts'

/** A team of the user on `admin`, with a second member on `page`. */
async function aTeam(backend: Backend, admin: Page, page: Page, role: 'ADMIN' | 'WORKER') {
  const team = await enterNewTeam(admin)
  const { username: email } = await signUp(backend, page, '이서준')
  await join(admin, team, page, { email, role })
  return { team, path: `/api/workspaces/${team.id}`, email }
}

const agree = (page: Page) => question(page).getByRole('button').last().click()

/** A next official version, as an approval makes it. */
async function approveChange(page: Page, documentId: number, title: string): Promise<void> {
  const started = await call<DocumentDraftDetail>(
    page,
    'POST',
    `/api/documents/${documentId}/drafts/start`,
  )
  const draft = `/api/drafts/${started.id}`
  await call(page, 'PUT', draft, { ...started, title })
  await call(page, 'POST', `${draft}/request-review`, { comment: title })
  await call(page, 'POST', `${draft}/merge`)
}

const titles = async (page: Page, { id }: Workspace) =>
  (await call<DocumentSummary[]>(page, 'GET', `/api/workspaces/${id}/documents`)).map(
    ({ title }) => title,
  )

test('a deletion takes what its question named, also when a colleague adds to it meanwhile', async ({
  backend,
  desktop: { page },
  secondDesktop: { page: colleague },
  user: _,
}) => {
  const { team, path } = await aTeam(backend, page, colleague, 'ADMIN')
  const { id: categoryId } = await call<Category>(page, 'POST', `${path}/categories`, {
    name: 'Shop',
  })
  await addDocument(page, team, { title: 'First', categoryId })
  const other = await addDocument(page, team, { title: 'Other' })
  await openMenu(page, 'API 문서')

  await open(page, 'Shop')
  await action(page, '더보기').click()
  await page.getByRole('menuitem', { name: '카테고리 삭제' }).click()
  await question(page).getByText('문서 1건이 함께 삭제됩니다.').waitFor()
  await addDocument(colleague, team, { title: 'Second', categoryId })
  await agree(page)
  await question(page).getByText('문서 2건이 함께 삭제됩니다.').waitFor()
  expect(await titles(page, team)).toHaveLength(3)
  await agree(page)
  await listed(page, 'Shop').waitFor({ state: 'detached' })
  expect(await titles(page, team)).toEqual(['Other'])

  await open(page, 'Other')
  await action(page, '더보기').click()
  await page.getByRole('menuitem', { name: '삭제', exact: true }).click()
  await question(page).waitFor()
  await call(colleague, 'POST', `/api/documents/${other.id}/drafts/start`)
  await agree(page)
  await question(page).getByText('수정본 1건이 함께 삭제됩니다.').waitFor()
  await question(page).getByRole('button', { name: '취소' }).click()
  expect(await titles(page, team)).toEqual(['Other'])
})

test('a batch publishes the versions that its question named', async ({
  backend,
  desktop: { page },
  secondDesktop: { page: colleague },
  user: _,
}) => {
  const { team } = await aTeam(backend, page, colleague, 'ADMIN')
  const { id } = await addDocument(page, team, { title: 'Pay' })
  await openMenu(page, 'API 문서')
  const batch = page.getByRole('button', { name: /일괄 배포/ })
  await batch.click()
  await question(page).getByText('Pay v1').waitFor()
  await approveChange(colleague, id, 'Pay more')
  await agree(page)
  const published = () =>
    call<DocumentSummary[]>(page, 'GET', `/api/workspaces/${team.id}/documents`)
  await expect
    .poll(async () => (await published())[0])
    .toMatchObject({ latestVersionNumber: 2, publishedVersionNumber: 1 })
  await batch.click()
  await question(page).getByText('Pay more v2').waitFor()
  await question(page).getByRole('button', { name: '취소' }).click()
})

test('a published version, a withdrawal and a workspace are as their questions showed them', async ({
  backend,
  desktop: { page },
  secondDesktop: { page: colleague },
  user: _,
}) => {
  const { team, path } = await aTeam(backend, page, colleague, 'ADMIN')
  const { id } = await addDocument(page, team, { title: 'Pay' })
  await approveChange(page, id, 'Pay more')
  const publishedNumber = async () =>
    (await call<DocumentDetail>(page, 'GET', `/api/documents/${id}`)).publishedVersionNumber
  const [latest] = await call<DocumentVersion[]>(page, 'GET', `/api/documents/${id}/versions`)

  await openMenu(page, 'API 문서')
  await open(page, 'Pay more')
  await action(page, '버전 보기').click()
  const dialog = page.getByRole('dialog')
  const press = (name: string | RegExp) => dialog.getByRole('button', { name }).click()
  await press(/^v1/)
  await press('배포 버전 지정')
  await dialog.getByText('첫 공유함 반영본이 생성됩니다.').waitFor()
  await call(colleague, 'POST', `/api/documents/${id}/versions/${latest?.id}/publish`)
  await press('이 버전으로 배포')
  await dialog.getByText('문서가 변경되었습니다.').waitFor()
  expect(await publishedNumber()).toBe(2)
  await press('배포 버전 지정')
  await dialog.getByText('현재 공유함의 v2 버전이 이 버전으로 교체됩니다.').waitFor()
  await press('이 버전으로 배포')
  await expect.poll(publishedNumber).toBe(1)
  await press(/^닫기$/)

  const started = await call<DocumentDraftDetail>(page, 'POST', `/api/documents/${id}/drafts/start`)
  await call(page, 'PUT', `/api/drafts/${started.id}`, { ...started, title: 'Pay most' })
  await call(page, 'POST', `/api/drafts/${started.id}/request-review`, { comment: 'most' })
  await openMenu(page, '변경안')
  await listed(page, 'Pay most').click()
  await action(page, '검토요청 취소').click()
  await question(page).waitFor()
  await call(colleague, 'POST', `/api/drafts/${started.id}/merge`)
  await agree(page)
  await told(page, '검토 요청 상태의 수정본만 취소할 수 있습니다.')

  await openMenu(page, '설정')
  await page.getByRole('tab', { name: '관리' }).click()
  await page.getByRole('button', { name: '워크스페이스 삭제' }).click()
  await question(page).getByText('삭제할까요?').waitFor()
  await call(colleague, 'POST', `${path}/drafts/new`)
  await agree(page)
  await question(page).getByText('삭제할 내용이 변경되었습니다.').waitFor()
  await agree(page)
  await expect
    .poll(async () =>
      (await call<Workspace[]>(colleague, 'GET', '/api/workspaces')).some(
        (one) => one.id === team.id,
      ),
    )
    .toBe(false)
})

test('an import brings what its preview showed, also when a colleague imports the same meanwhile', async ({
  backend,
  desktop: { page },
  secondDesktop: { page: colleague },
  user: _,
}) => {
  const { team, path } = await aTeam(backend, page, colleague, 'ADMIN')
  const file = (...paths: readonly string[]) =>
    JSON.stringify({
      openapi: '3.0.0',
      paths: Object.fromEntries(paths.map((name) => [name, { get: { summary: name } }])),
    })
  await openMenu(page, 'API 문서')
  await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
  const dialog = page.getByRole('dialog')
  const buffer = Buffer.from(file('/a', '/b', '/c'))
  await dialog
    .locator('input[type=file]')
    .setInputFiles({ name: 'shop.json', mimeType: 'application/json', buffer })
  const confirm = (count: number) =>
    dialog.getByRole('button', { name: `문서 ${count}건 반영` }).click()
  await dialog.getByRole('button', { name: '문서 3건 반영' }).waitFor()
  await call(colleague, 'POST', `${path}/imports/openapi/commit`, { content: file('/a', '/b') })
  await confirm(3)
  await dialog.getByText('가져올 내용이 변경되었습니다.').waitFor()
  expect(await titles(page, team)).toEqual(['/a', '/b'])
  await confirm(1)
  await told(page, '새 문서 1건, 건너뜀 2건.')
  expect(await titles(page, team)).toEqual(['/a', '/b', '/c'])
})

test('an administrator and an author know of each other in one draft', async ({
  backend,
  desktop: { page: admin },
  openDesktop,
  user: { username },
}) => {
  const author = await openDesktop()
  const { team, path, email } = await aTeam(backend, admin, author.page, 'WORKER')
  const document = await addDocument(admin, team, { title: 'Orders' })
  const start = () =>
    call<DocumentDraft>(author.page, 'POST', `/api/documents/${document.id}/drafts/start`)
  const { id } = await start()
  for (const page of [author.page, admin]) {
    await openMenu(page, '변경안')
    await listed(page, 'Orders').click()
    await titleField(page).waitFor()
  }
  await listed(admin, email).waitFor()
  await workArea(admin).getByTitle(email).waitFor()

  await titleField(admin).fill('Orders of today')
  await action(admin, '수정본 저장').click()
  await question(admin).getByText(email).waitFor()
  await agree(admin)
  await told(admin, '수정본이 저장되었습니다.')
  await told(author.page, `마지막 저장: ${username}`)
  expect(await titleField(author.page).inputValue()).toBe('Orders of today')
  await author.page.setViewportSize({ width: 768, height: 640 })
  const saver = workArea(author.page).getByText('마지막 저장:')
  expect(await saver.evaluate((line) => line.scrollWidth - line.clientWidth)).toBe(0)
  await author.page.setViewportSize({ width: 1440, height: 920 })

  // A question of the administrator, after the author has gone on.
  await action(admin, '더보기').click()
  await admin.getByRole('menuitem', { name: '수정본 삭제' }).click()
  await question(admin).getByText(`작성자: ${email}`).waitFor()
  await titleField(author.page).fill('Orders of tomorrow')
  await action(author.page, '수정본 저장').click()
  await told(author.page, '수정본이 저장되었습니다.')
  await workArea(author.page).getByText('마지막 저장:').waitFor({ state: 'detached' })
  await agree(admin)
  await told(admin, '변경되었습니다.')
  expect(await call<DocumentDraft[]>(author.page, 'GET', `${path}/drafts`)).toMatchObject([{ id }])
  // Whoever asks again before the page shows the change is refused again.
  await expect.poll(() => titleField(admin).inputValue()).toBe('Orders of tomorrow')

  const address = author.page.url()
  await author.page.goto('about:blank')
  await destroy(admin, '수정본 삭제')
  await listed(admin, 'Orders of tomorrow').waitFor({ state: 'detached' })
  await author.page.goto(address)
  const news = author.page.getByRole('dialog').getByText('수정본 "Orders of tomorrow"이 삭제되어')
  await news.waitFor()
})
