import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { openApiText } from '../backend/testing/repositories.ts'
import type { DocumentSummary } from '../contract/api/documents.ts'
import type { Workspace } from '../contract/api/workspaces.ts'
import { call } from './support/api.ts'
import {
  enterNewTeam,
  join,
  listed,
  openMenu,
  personalWorkspace,
  unfoldTree,
} from './support/docsPage.ts'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

const documentsOf = (page: Page, { id }: Workspace) =>
  call<DocumentSummary[]>(page, 'GET', `/api/workspaces/${id}/documents`)

/** Up to the second step of the connect panel. The backend lists a new repository after a moment. */
async function chooseRepository(page: Page, { id }: Workspace, path: string): Promise<void> {
  await waitFor(async () => {
    const summary = await call(page, 'GET', `/api/workspaces/${id}/git-automation`)
    expect(JSON.stringify(summary)).toContain(path)
  })
  await openMenu(page, 'Git 브랜치')
  await button(page, '저장소 연결').click()
  await button(page, path).click()
}

test('a push reaches the open list of a colleague; ids and versions go on', async ({
  backend,
  desktop: { page },
  user: _,
  openDesktop,
}) => {
  const shop = backend.repositories.add('acme/shop.git')
  shop.push({ 'openapi.yaml': openApiText({ 'GET /orders': '주문 목록' }) })
  const { page: colleague } = await openDesktop()
  const { username } = await signUp(backend, colleague, '오세훈')
  const team = await enterNewTeam(page)
  await join(page, team, colleague, { email: username, role: 'WORKER' })

  await chooseRepository(page, team, 'acme/shop.git')
  await button(page, '연결하고 동기화').click()
  await page.getByText('문서 반영을 완료했습니다.').waitFor()
  const [first] = await documentsOf(page, team)
  await openMenu(colleague, 'API 문서')
  await unfoldTree(colleague)
  await listed(colleague, '주문 목록').waitFor()

  const commit = shop.push({ 'openapi.yaml': openApiText({ 'GET /orders': '모든 주문' }) })
  await listed(colleague, '모든 주문').waitFor()
  await page.getByRole('article').getByText(commit.slice(0, 8)).first().waitFor()
  expect(await documentsOf(page, team)).toMatchObject([{ id: first?.id, title: '모든 주문' }])
  expect(await call(page, 'GET', `/api/documents/${first?.id}/versions`)).toHaveLength(2)
})

test('a file with a syntax error leads to its field, in both languages', async ({
  backend,
  desktop: { page },
  user: _,
}) => {
  backend.repositories.add('acme/broken.git').push({ 'openapi.yaml': 'paths: [unclosed' })
  await chooseRepository(page, await personalWorkspace(page), 'acme/broken.git')
  const panel = page.locator('.git-connect')
  const blamedField = panel.locator('[data-git-field=openapiPath][aria-invalid=true]:focus')

  await button(page, '연결하고 동기화').click()
  await blamedField.waitFor()
  expect(await panel.getByRole('alert').innerText()).toMatch(
    /OpenAPI 파일 설정을 확인해 주세요.*같은 브랜치에 Push해 주세요/s,
  )

  await button(page, '영어로 전환').click()
  await button(page, 'Connect and sync').click()
  await blamedField.waitFor()
  expect(await panel.getByRole('alert').innerText()).toMatch(/Check the OpenAPI file.*same branch/s)
  expect(await panel.innerText()).not.toMatch(/[가-힣]/)
  await button(page, 'Switch to Korean').click()
})

test('a branch whose file has moved is chosen again, and goes on with its documents', async ({
  backend,
  desktop: { page },
  user: _,
}) => {
  const moved = backend.repositories.add('acme/moved.git')
  moved.push({ 'openapi.yaml': openApiText({ 'GET /orders': '주문 목록' }) })
  const workspace = await personalWorkspace(page)
  await chooseRepository(page, workspace, 'acme/moved.git')
  await button(page, '연결하고 동기화').click()
  await page.getByText('문서 반영을 완료했습니다.').waitFor()
  const [before] = await documentsOf(page, workspace)

  const text = openApiText({ 'GET /orders': '모든 주문' })
  moved.push({ 'openapi.yaml': null, 'docs/api.json': text })
  await page.getByText('저장소의 파일 경로를 확인해 주세요.').waitFor()
  await chooseRepository(page, workspace, 'acme/moved.git')
  await page.getByLabel('OpenAPI 파일 경로').fill('docs/api.json')
  await button(page, '기존 문서에 연결하고 동기화').click()
  await page.getByText('문서와 버전 이력을 이어서 유지합니다.').waitFor()
  expect(await page.getByRole('article').count()).toBe(1)
  expect(await documentsOf(page, workspace)).toMatchObject([{ id: before?.id, title: '모든 주문' }])
})

test('an analysis is applied only to the documents that it was compared with', async ({
  backend,
  desktop: { page, aiTools },
  user,
}) => {
  const billing = backend.repositories.add('acme/billing.git')
  const answerWith = (title: string) => {
    const openApiJson = openApiText({ 'GET /bills': title })
    aiTools.plan('codex', { answer: { summary: 'One route', openApiJson, warnings: ['No DTO'] } })
  }
  billing.push({ 'src/routes.ts': "app.get('/bills')" })
  answerWith('청구 목록')
  await page.evaluate(
    (id) => localStorage.setItem(`quorvane.local-ai-provider.v2:${id}`, 'codex'),
    user.id,
  )
  const workspace = await personalWorkspace(page)
  const review = page.getByRole('region', { name: 'AI 커밋 분석 결과' })

  await chooseRepository(page, workspace, 'acme/billing.git')
  await page.getByText('AI로 코드 분석').click()
  await button(page, '연결하고 AI로 분석').click()
  await button(page, '변경 내용 보기').click()
  expect(await review.getByRole('listitem').first().innerText()).not.toContain('변경 없음')
  await button(page, '문서에 반영').click()
  await page.getByText('신규 1개 · 기존 문서 수정 0개').waitFor()

  billing.push({ 'src/routes.ts': "app.get('/bills') // all" })
  answerWith('모든 청구')
  // It bears this name only once the push has arrived.
  await button(page, '커밋 분석하고 문서 수정').click()
  await button(page, '변경 내용 보기').click()
  await review.getByText('청구 목록').waitFor()
  const [{ id } = { id: 0 }] = await documentsOf(page, workspace)
  const stored = await call<object>(page, 'GET', `/api/documents/${id}`)
  await call(page, 'PUT', `/api/documents/${id}`, {
    document: { ...stored, title: '손으로 고침', expectedLatestVersionNumber: 1 },
  })

  await button(page, '문서에 반영').click()
  await button(page, '오류 닫기').waitFor()
  expect(await page.locator('.git-page').getByRole('alert').innerText()).toContain('변경')
  expect(await review.isVisible()).toBe(true)
  expect(await documentsOf(page, workspace)).toMatchObject([{ title: '손으로 고침' }])
})
