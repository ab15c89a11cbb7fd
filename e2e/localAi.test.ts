import { existsSync, mkdirSync } from 'node:fs'
import { dirname, join as joinPath } from 'node:path'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { isRunning } from '../host/integrations/localAi/testing/standInTools.ts'
import { call } from './support/api.ts'
import type { Desktop } from './support/desktop.ts'
import {
  enterNewTeam,
  join,
  listed,
  openMenu,
  question,
  typeUnsaved,
  unfoldTree,
} from './support/docsPage.ts'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const answerWith = (summary: string) => ({
  summary: 'API 1개를 찾았습니다.',
  warnings: [],
  openApiJson: JSON.stringify({
    openapi: '3.0.3',
    info: { title: '주문', version: '1' },
    paths: {
      '/orders': { get: { summary, tags: ['주문'], responses: { 200: { description: 'OK' } } } },
    },
  }),
})

test('a folder becomes documents, and for a worker drafts', async ({
  backend,
  desktop,
  user: _,
  openDesktop,
}) => {
  const { page, aiTools } = desktop
  aiTools.plan('codex', { answer: answerWith('주문 목록') })
  const folder = await prepare(desktop, 'Codex')
  await press(page, 'AI로 문서 초안 만들기')
  await press(page, '검토한 내용으로 문서 만들기')
  await page.getByText('API 문서 1개를 만들었습니다.').waitFor()
  await press(page, '문서에서 확인')
  await listed(page, '주문').waitFor()
  await unfoldTree(page)
  await listed(page, '주문 목록').waitFor()
  const task = aiTools.tasks().at(-1)
  expect(task?.folder).toBe(folder)
  expect(Object.keys(task?.environment ?? {}).filter((name) => /^QUORVANE/.test(name))).toEqual([])

  const second = await openDesktop()
  const { username: email } = await signUp(backend, second.page, '박도윤')
  await join(page, await enterNewTeam(page), second.page, { email, role: 'WORKER' })
  second.aiTools.plan('claude', { answer: answerWith('주문 찾기') })
  await prepare(second, 'Claude Code')
  await press(second.page, 'AI로 문서 초안 만들기')
  await press(second.page, '검토한 내용으로 문서 만들기')
  await press(second.page, '변경안 열기')
  await listed(second.page, '주문 찾기').waitFor()
})

test('a tool that leaves 600 KB unread gives its reason, and the application lives', async ({
  desktop,
  user: _,
}) => {
  const { page, aiTools } = desktop
  aiTools.plan('codex', { exits: { code: 1, stderr: 'Not logged in' } })
  const chat = page.evaluate(async () => {
    const [{ id: workspaceId }] = await (await fetch('/api/workspaces')).json()
    return window.quorvaneDesktop?.runLocalAiTask({
      workspaceId,
      taskId: 'chat-0001',
      provider: 'codex',
      mode: 'workspace-chat',
      message: '왜?',
      context: { log: '가'.repeat(200_000) },
      history: [],
    })
  })
  await expect(chat).rejects.toThrow('AI 작업을 완료하지 못했습니다: Not logged in')
  await prepare(desktop, 'Codex')
  await press(page, 'AI로 문서 초안 만들기')
  await page
    .getByRole('alert')
    .getByText('AI 작업을 완료하지 못했습니다: Not logged in', { exact: true })
    .waitFor()
})

const ENDINGS = {
  'a cancel': ({ page }: Desktop) => press(page, '분석 취소'),
  'closing the window': ({ page }: Desktop) =>
    page.evaluate(() => void setTimeout(() => window.quorvaneDesktop?.closeWindow())),
  'loading the page anew': ({ page }: Desktop) => page.reload(),
  quitting: ({ quit }: Desktop) => quit(),
  'signing out': async ({ page }: Desktop) => {
    const signOut = page.getByRole('button', { name: '로그아웃' })
    await signOut.click()
    await question(page).getByRole('button', { name: '취소' }).click()
    await press(page, '분석 취소', { trial: true })
    await signOut.click()
    await question(page).getByRole('button', { name: '이동' }).click()
  },
  'the end of the session': ({ page }: Desktop) => call(page, 'POST', '/api/auth/logout'),
}

for (const [name, end] of Object.entries(ENDINGS)) {
  test(`${name} leaves nothing of a tool that will not end`, async ({ backend, openDesktop }) => {
    const desktop = await openDesktop()
    await signUp(backend, desktop.page)
    desktop.aiTools.plan('codex', { hangs: true })
    await prepare(desktop, 'Codex')
    await press(desktop.page, 'AI로 문서 초안 만들기')
    await waitFor(() => expect(desktop.aiTools.tasks()).toHaveLength(1))
    const { processIds = [], args = [] } = desktop.aiTools.tasks()[0] ?? {}
    const remains = () => [...processIds.map(isRunning), existsSync(dirname(args.at(-2) ?? ''))]
    expect(remains()).toEqual([true, true, true])
    await end(desktop)
    await waitFor(() => expect(remains()).toEqual([false, false, false]))
  })
}

test('a quit that the user takes back leaves the tool running', async ({
  backend,
  openDesktop,
}) => {
  const desktop = await openDesktop()
  const { page, aiTools, observations, processId = Number.NaN } = desktop
  await signUp(backend, page)
  await typeUnsaved(page, 'half a sentence')
  aiTools.plan('codex', { hangs: true })
  await prepare(desktop, 'Codex')
  await press(page, 'AI로 문서 초안 만들기')
  await waitFor(() => expect(aiTools.tasks()).toHaveLength(1))
  const running = () => aiTools.tasks()[0]?.processIds.map(isRunning)

  desktop.tell({ kind: 'answer', value: 0 })
  process.kill(processId, 'SIGTERM')
  await waitFor(() => expect(JSON.stringify(observations)).toContain('저장하지 않은'))
  expect(running()).toEqual([true, true])
  await press(page, '분석 취소')
  await waitFor(() => expect(running()).toEqual([false, false]))
})

/** Connects the tool and attaches a project, whose folder it gives. */
async function prepare({ page, profile, tell }: Desktop, tool: string): Promise<string> {
  const folder = joinPath(profile, 'order-service')
  mkdirSync(folder, { recursive: true })
  await openMenu(page, 'AI 연동')
  await page
    .getByRole('article', { name: tool })
    .getByRole('button', { name: '기본 에이전트로 연결' })
    .click()
  tell({ kind: 'answer', value: folder })
  await press(page, '프로젝트 폴더 첨부')
  await page.getByText('order-service 프로젝트를 첨부했습니다.').waitFor()
  return folder
}

function press(page: Page, name: string, options = {}): Promise<void> {
  return page.getByRole('main').getByRole('button', { name }).click(options)
}
