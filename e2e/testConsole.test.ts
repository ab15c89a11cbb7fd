import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join as joinPath } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect } from 'vitest'
import type { BatchPublishResult } from '../contract/api/published.ts'
import { call } from './support/api.ts'
import * as docs from './support/docsPage.ts'
import { test } from './support/test.ts'
import { signIn, signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const received: { url: URL; authorization?: string }[] = []
const server = createServer(({ url = '', headers: { authorization } }, answer) => {
  received.push({ url: new URL(url, origin), authorization })
  // Long enough for the worker, and for several portions of the view.
  answer.end(`{"id":9007199254740993123,"rows":[${Array(100_000).fill('"한글"')}],"last":true}`)
})
let origin: string

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => {
  server.closeAllConnections()
  server.close()
})

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const headerValue = (page: Page) => page.getByLabel('요청 헤더 값')

async function addRequest(page: Page): Promise<void> {
  await docs.openMenu(page, 'API 테스트')
  await button(page, '새 요청 추가').click()
}

async function send(page: Page) {
  const count = received.length
  await button(page, '보내기').click()
  await waitFor(() => expect(received).toHaveLength(count + 1))
  await button(page, '보내기').waitFor()
  return received[count]
}

/** Playwright itself would scroll there first. */
function isSeen(element: Element): boolean {
  const { left, bottom } = element.getBoundingClientRect()
  return element.contains(document.elementFromPoint(left + 1, bottom - 1))
}

async function openHeadersOf(page: Page, title: string): Promise<void> {
  await docs.openMenu(page, 'API 테스트')
  await page.locator('.app-test-list').getByText(title).click()
  await page.getByRole('tab', { name: 'Headers 1' }).first().click()
}

test('what is typed reaches the server as it is, and the answer keeps its digits', async ({
  desktop: { page },
  user: _,
}) => {
  await addRequest(page)
  const address = `${origin}/group%2Frepo?page=2&name=한글&id=1&id=2`
  await page.getByLabel('요청 URL').selectText()
  await page.keyboard.type(address)
  expect(await page.getByLabel('요청 URL').inputValue()).toBe(address)
  for (const value of ['R&D #1 +09:00', 'a=b']) {
    await button(page, '추가').click()
    await page.keyboard.type('v')
    await page.keyboard.press('Tab')
    await page.keyboard.type(value)
  }
  await button(page, 'Bulk Edit').click()
  await button(page, '적용').click()

  const { url } = (await send(page)) ?? {}
  expect(url?.pathname).toBe('/group%2Frepo')
  expect(Array.from(url?.searchParams ?? [], (pair) => pair.join(' is '))).toEqual([
    'page is 2',
    'name is 한글',
    'id is 1',
    'id is 2',
    'v is R&D #1 +09:00',
    'v is a=b',
  ])
  const answer = page.getByLabel('응답 본문')
  await answer.getByText('9007199254740993123').click()
  await page.locator('.app-code-view [aria-busy="false"]').waitFor()
  await page.keyboard.press('Control+f')
  await page.locator('.cm-search [main-field]:focus').waitFor()
  await page.keyboard.type('"last"')
  await page.keyboard.press('Enter')
  const found = answer.locator('.cm-searchMatch-selected')
  await waitFor(async () => expect(await found.evaluate(isSeen)).toBe(true))
})

test('a token outlives the application, but only sealed and for who typed it', async ({
  backend,
  desktop: { page: elsewhere },
  user: colleague,
  openDesktop,
}) => {
  const first = await openDesktop()
  const owner = await signUp(backend, first.page)
  const team = await docs.enterNewTeam(first.page)
  await docs.join(first.page, team, elsewhere, { email: colleague.username, role: 'VIEWER' })
  await addRequest(first.page)
  await first.page.getByLabel('요청 URL').fill(origin)
  await first.page.getByRole('tab', { name: 'Headers 0' }).first().click()
  await button(first.page, '추가').click()
  await first.page.getByLabel('요청 헤더 키').fill('Authorization')
  await headerValue(first.page).fill('Bearer SECRET-1')
  await send(first.page)
  await first.page.getByLabel('요청 이름').fill('TYPED-LAST')
  await first.quit()
  expect(['TYPED-LAST', 'SECRET-1'].map((text) => holds(first.profile, text))).toEqual([
    true,
    false,
  ])

  const { page } = await openDesktop({ profile: first.profile })
  await openHeadersOf(page, 'TYPED-LAST')
  expect((await send(page))?.authorization).toBe('Bearer SECRET-1')

  for (const [user, value] of [
    [colleague, ''],
    [owner, 'Bearer SECRET-1'],
  ] as const) {
    await button(page, '로그아웃').click()
    await signIn(page, user)
    await docs.switchTo(page, team.name)
    await docs.openMenu(page, 'API 테스트')
    await page.getByLabel('요청명, URL, 메서드 검색').fill('TYPED')
    await openHeadersOf(page, 'TYPED-LAST')
    expect(await headerValue(page).inputValue()).toBe(value)
    await button(page, '새 요청 추가').click()
  }
})

test('a list that is too long to store says so, is not left unasked, and leaves room for recent work', async ({
  desktop: { page },
  user: _,
}) => {
  await addRequest(page)
  await page.getByLabel('요청 URL').fill(origin)
  await page.getByLabel(/메서드$/).selectOption('POST')
  await page.getByRole('tab', { name: 'Body' }).first().click()
  await page.getByLabel('요청 본문 포맷').selectOption('JSON')
  await page.getByLabel('JSON 편집기').evaluate((editor) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/plain', `${'x'.repeat(99)}\n`.repeat(41_000))
    editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
  })
  await page.getByText('저장되지 않음').waitFor()
  await page.getByLabel('요청 이름').fill('TOO-LONG')
  await docs.tab(page, 'TOO-LONG').click()

  await docs.openMenu(page, '대시보드')
  await docs.question(page).getByRole('button', { name: '취소' }).click()
  expect(await page.getByLabel('요청 이름').inputValue()).toBe('TOO-LONG')
  await docs.openMenu(page, '대시보드')
  await docs.question(page).getByRole('button', { name: '이동' }).click()
  await page.locator('.app-dashboard').waitFor()
  await page.reload()
  await docs.tab(page, 'TOO-LONG').waitFor()
})

test('a document becomes a request from the documents, the published and the received ones', async ({
  backend,
  desktop: { page },
  user,
  openDesktop,
}) => {
  const { page: sender } = await openDesktop()
  await signUp(backend, sender)
  const workspace = await docs.personalWorkspace(sender)
  const { id } = await docs.addDocument(sender, workspace, {
    title: '주문 생성',
    method: 'POST',
    requestBodyFormat: 'JSON',
    requestBodyRaw: '{"count":1}',
  })
  const path = `/api/workspaces/${workspace.id}/shared-documents`
  const { items } = await call<BatchPublishResult>(sender, 'POST', `${path}/publish-latest`, {
    sourceDocumentIds: [id],
  })
  await call(sender, 'POST', `${path}/shares`, {
    publishedDocumentIds: items.map((item) => item.publishedDocumentId),
    sourceType: 'DOCUMENT',
    targetType: 'USER',
    targetEmail: user.username,
  })
  await page.locator('#workspace-navigation').getByRole('button', { name: '받은 문서' }).click()
  await button(page, '수락 대기 1건').click()
  await button(page, '주문 생성 공유 요청 수락').click()
  await button(page, `${workspace.name} 1`).click()

  for (const [window, menu] of [
    [sender, 'API 문서'],
    [sender, '배포 문서'],
    [page, '받은 문서'],
  ] as const) {
    await window.locator('#workspace-navigation').getByRole('button', { name: menu }).click()
    await window.locator('.app-tree-main:visible', { hasText: '주문 생성' }).first().click()
    await button(window, '이 요청으로 테스트').click()
    await window.locator('.app-test-list [aria-current]:focus').getByText('주문 생성').waitFor()
    await window.getByRole('tab', { name: 'Headers 1' }).click()
    expect(await headerValue(window).inputValue()).toBe('application/json')
  }
  await button(sender, '문서 2').waitFor()
})

/** The browser stores a text with a Korean letter in it with two bytes a character. */
function holds(folder: string, text: string): boolean {
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((file) => readFileSync(joinPath(file.parentPath, file.name)))
    .some((bytes) => bytes.includes(text) || bytes.includes(Buffer.from(text, 'utf16le')))
}

test('in English, too, a window of 768 px shows every control whole', async ({
  desktop: { page, tell },
  user: _,
}) => {
  await addRequest(page)
  tell({ kind: 'menu', value: 'English' })
  await page.setViewportSize({ width: 768, height: 800 })
  for (const [name, control] of [
    ['Params 0', button(page, 'Add')],
    ['Headers 0', button(page, 'Add')],
    ['Body No body', page.getByLabel('Request body format')],
  ] as const) {
    await page.getByRole('tab', { name }).first().click()
    const { x = 0, width = 0 } = (await control.boundingBox()) ?? {}
    expect(width).toBeGreaterThan(60)
    expect(x + width).toBeLessThan(768)
  }
})
