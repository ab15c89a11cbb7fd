import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { DocumentDetail } from '../contract/api/documents.ts'
import { call } from './support/api.ts'
import { openAssistant } from './support/assistant.ts'
import { composeKorean } from './support/composeKorean.ts'
import * as docs from './support/docsPage.ts'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const NOTHING = { message: '답입니다.', actions: [], shortcuts: [], warnings: [] }
const button = (page: Page, name: string) => page.getByRole('button', { name })
const withoutIds = (value: unknown) =>
  JSON.parse(JSON.stringify(value, (key, member) => (key === 'id' ? undefined : member)))

test('Enter sends a Korean question once, with its last syllable', async ({
  desktop: { page, aiTools },
  user,
}) => {
  aiTools.plan('codex', { answer: NOTHING })
  const before = aiTools.tasks().length
  await openAssistant(page, user.id)
  await composeKorean(page)
  await page.keyboard.press('Enter')
  await page.getByText('답입니다.').waitFor()
  expect(await page.locator('.ai-assistant-message.is-user').allTextContents()).toEqual(['한글'])
  expect(aiTools.tasks().slice(before)).toMatchObject([
    { prompt: expect.stringContaining('사용자 요청:\n한글\n') },
  ])
  expect(await page.locator('.ai-form textarea:focus').inputValue()).toBe('')
})

test('the tool learns of a change past a large logo, and its proposal changes only what was shown', async ({
  desktop: { page, aiTools },
  user,
}) => {
  const workspace = await docs.personalWorkspace(page)
  await call(page, 'PUT', `/api/workspaces/${workspace.id}/settings`, {
    ...workspace,
    publicShareDomain: '',
    brandingLogoDataUrl: `data:image/png;base64,${'A'.repeat(200_000)}`,
  })
  const parameter = { keyName: 'couponCode', dataType: 'STRING', required: false, sortOrder: 0 }
  const texts = { exampleValue: 'SECRET', defaultValue: '', enumValues: '', description: '' }
  const first = await docs.addDocument(page, workspace, {
    title: '주문 취소',
    queryParameters: [{ ...parameter, ...texts }],
    headers: [{ keyName: 'X-Shop', valueExample: 'SECRET', description: '가게', sortOrder: 0 }],
    errorResponses: [
      { statusCode: 409, title: '배송 중', description: '', fields: [], bodyRaw: '', sortOrder: 0 },
    ],
  })
  const path = `/api/documents/${first.id}`
  const second = await call<DocumentDetail>(page, 'PUT', path, {
    document: { ...first, queryParameters: [], expectedLatestVersionNumber: 1 },
  })
  const description = '이미 취소된 주문에도 409를 돌려줍니다.'
  aiTools.plan('codex', {
    answer: {
      ...NOTHING,
      message: `문서 ID ${first.id}의 v2에서 \`couponCode\`가 **빠졌습니다**.`,
      warnings: ['환불 시점은 문서에서 확인하지 못했습니다.'],
      actions: [
        { type: 'UPDATE_DOCUMENT', reason: '조건을 적습니다.', documentId: first.id, description },
        { type: 'CREATE_CATEGORY', reason: '한곳에 모읍니다.', categoryName: '취소·환불' },
      ],
    },
  })

  await openAssistant(page, user.id)
  await docs.openMenu(page, 'API 문서')
  await page.locator('.ai-form textarea').fill('주문 취소에서 뭐가 바뀌었어?')
  await page.keyboard.press('Enter')
  await page.getByText('‘주문 취소’ 문서의 v2에서').waitFor()
  const prompt = aiTools.tasks().at(-1)?.prompt
  expect(prompt).toContain('"removed":["couponCode"]')
  expect(prompt).toContain('"contextTruncated":false')
  expect(prompt).not.toMatch(/SECRET|base64/)

  await page.getByText(`‘주문 취소’ 수정 · 설명: ${description}`).waitFor()
  await button(page, '검토한 제안 적용').click()
  await docs.question(page).getByRole('button', { name: '확인' }).click()
  await button(page, '적용 완료').waitFor()
  await docs.listed(page, '취소·환불').waitFor()
  expect(withoutIds(await call(page, 'GET', path))).toEqual({
    ...withoutIds(second),
    description,
    latestVersionNumber: 3,
    updatedAt: expect.any(String),
  })

  await button(page, '‘주문 취소’ v2 버전 보기').click()
  await page.getByRole('dialog').getByText('couponCode').first().waitFor()
})

test("an editor's proposals land in the own draft, which opens, but never over unsaved text or a waiting review", async ({
  backend,
  desktop: { page, aiTools },
  openDesktop,
  user,
}) => {
  const { page: admin } = await openDesktop()
  await signUp(backend, admin)
  const team = await docs.enterNewTeam(admin)
  const { id: documentId } = await docs.addDocument(admin, team, { title: '주문 취소' })
  await docs.join(admin, team, page, { email: user.username, role: 'EDITOR' })
  await openAssistant(page, user.id)

  const apply = async (title: string) => {
    const change = { type: 'UPDATE_DOCUMENT', reason: '더 분명합니다.', documentId, title }
    const category = { type: 'CREATE_CATEGORY', reason: '모읍니다.', categoryName: '환불' }
    aiTools.plan('codex', { answer: { ...NOTHING, actions: [change, category] } })
    const launcher = button(page, 'Quorvane AI 채팅 열기')
    if (await launcher.isVisible()) await launcher.click()
    await page.locator('.ai-form textarea').fill('주문 취소를 다듬어 줘')
    await page.keyboard.press('Enter')
    await page.getByText(`제목: ${title}`).waitFor()
    await button(page, '검토한 제안 적용').last().click()
    await docs.question(page).getByRole('button', { name: '확인' }).click()
  }
  for (const title of ['주문 취소하기', '주문 취소 접수']) {
    await apply(title)
    await waitFor(async () => expect(await docs.titleField(page).inputValue()).toBe(title))
    // The title may be news of the first change; the chat closes after the last.
    await button(page, 'Quorvane AI 채팅 열기').waitFor()
  }

  await docs.titleField(page).fill('내가 쓰던 제목')
  await apply('다른 제목')
  await page.getByText('저장하지 않은 내용이 있습니다').waitFor()
  expect(await docs.titleField(page).inputValue()).toBe('내가 쓰던 제목')

  await button(page, 'AI 채팅 닫기').first().click()
  await docs.requestReview(page, '봐 주세요')
  await apply('또 다른 제목')
  await page.getByText('검토 결과가 나오기 전에는').waitFor()
})

test('the tab stands on a bar of buttons, and on the edge of the window without one', async ({
  desktop: { page },
  user: _,
}) => {
  const edgeOf = (selector: string, edge: 'top' | 'bottom') =>
    page.locator(selector).evaluate((one, side) => one.getBoundingClientRect()[side], edge)
  await docs.openMenu(page, '설정')
  await waitFor(async () =>
    expect(await edgeOf('.ai-launcher', 'bottom')).toBe(await edgeOf('.app-page-bar', 'top')),
  )
  await docs.openMenu(page, '대시보드')
  await waitFor(async () =>
    expect(await edgeOf('.ai-launcher', 'bottom')).toBe(await edgeOf('.app-frame', 'bottom')),
  )
})
