import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { LocalAiAuthStatus } from '../../../contract/ai.ts'
import type { GitAutomationSummary } from '../../../contract/api/git.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import { wouldDrop } from '../../core/dialogs/unsavedWork.ts'
import { tellWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { changeCurrentUser } from '../../core/session/currentUser.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { saveLocalAiProvider } from '../agent/providerStore.ts'
import { GitSyncPage } from './GitSyncPage.tsx'
import { aConnection, aSummary, SHOP } from './testing.ts'
import { announceChangedDocuments } from './waitForSync.ts'

const FOUND = { mode: 'source-import', summary: 'One API', warnings: [] }
const GIT = '/api/workspaces/7/git-automation'
const SUMMARY = `GET ${GIT}`
const context = { user: aUser(), workspace: aWorkspace(7), navigate: () => {} }

beforeEach(() => {
  vi.useFakeTimers()
  Element.prototype.scrollIntoView = () => {}
  changeCurrentUser(context.user)
  stubDesktop({})
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const pass = (ms = 50) => act(() => vi.advanceTimersByTimeAsync(ms))

async function press(name: string | RegExp): Promise<void> {
  fireEvent.click(screen.getByRole('button', { name }))
  await pass()
}

async function answerDialog(): Promise<string | undefined> {
  const decision = getCurrentDecision()
  if (decision) resolveDecision(decision.id, true)
  await pass()
  return decision?.message
}

async function open(summary: unknown, answers: Record<string, unknown> = {}) {
  const backend = stubBackend({ [SUMMARY]: summary, ...answers })
  const page = (isHidden: boolean) => (
    <ScreenContext value={context}>
      <HiddenScreenContext value={isHidden}>
        <GitSyncPage />
      </HiddenScreenContext>
    </ScreenContext>
  )
  const { rerender } = render(page(false))
  await pass()
  return { ...backend, setHidden: (isHidden: boolean) => rerender(page(isHidden)) }
}

/** Codex is the account's agent, and its task runs until it is cancelled. */
async function openWithWaitingCommit(authStatus: LocalAiAuthStatus) {
  const task = heldAnswer<void>()
  const applied = heldAnswer<Response>()
  const host = {
    listLocalAiClients: async () => [
      { id: 'codex', authStatus, authenticated: authStatus === 'ready' },
    ],
    runLocalAiTask: vi.fn(
      (): Promise<unknown> => task.answer().then(() => Promise.reject(new Error('cancelled'))),
    ),
    onLocalAiTaskProgress: () => () => {},
    cancelLocalAiTask: vi.fn(async () => task.give()),
  }
  stubDesktop(host)
  saveLocalAiProvider('codex')
  const waiting = aConnection('AWAITING_AI', { documentSource: 'AI_CODE', aiProvider: 'codex' })
  await open(aSummary(waiting), {
    [`POST ${GIT}/connections/5/sync`]: undefined,
    [`GET ${GIT}/connections/5/ai-source`]: { aiProvider: 'codex', commitSha: 'abc', files: [] },
    [`POST ${GIT}/connections/5/ai-preview`]: { operations: [] },
    [`POST ${GIT}/connections/5/ai-apply`]: applied.answer,
    [`GET ${GIT}/repositories/3/branches`]: { branches: [{ name: 'trunk', commitSha: 'abc' }] },
  })
  return { ...host, applied }
}

test('a browser is sent to the application', async () => {
  stubDesktop(null)
  await open(aSummary())
  expect(document.body.textContent).toBe('Git 연결은 앱에서 사용할 수 있습니다')
})

test('who may not manage sees the cards and nothing to change them with', async () => {
  await open({ ...aSummary(aConnection('FAILED')), canManage: false })
  expect(screen.getByRole('article').querySelector('button')).toBeNull()
  expect(screen.queryByText('저장소 연결')).toBeNull()
})

test('a failed first read does not look like a workspace without connections', async () => {
  await open(refusal(500, 'down'))
  expect(screen.getByRole('alert').textContent).toBe('down')
  expect(screen.queryByText('Push하면 문서가 최신 상태로')).toBeNull()
  expect(screen.getByRole('heading', { name: '연결된 브랜치 -' })).toBeTruthy()
})

test('follows a running job only while it is shown and runs', async () => {
  const { answers, countOf, setHidden } = await open(aSummary(aConnection('RUNNING')))
  await pass(4000)
  setHidden(true)
  await pass(20_000)
  expect(countOf(SUMMARY)).toBe(2)
  answers[SUMMARY] = aSummary(aConnection('NO_CHANGE'))
  setHidden(false)
  await pass()
  screen.getByText('최신 상태')
  await pass(20_000)
  expect(countOf(SUMMARY)).toBe(3)
})

test('a slow read does not bring back a branch that was disconnected', async () => {
  const connected = aSummary(aConnection('DONE'))
  const { answers } = await open(connected, { [`DELETE ${GIT}/connections/5`]: undefined })
  const slow = heldAnswer<GitAutomationSummary>()
  answers[SUMMARY] = slow.answer
  act(() => tellWorkspaceNews(7, 'workflow'))
  await press('main 연결 해제')
  answers[SUMMARY] = aSummary()
  await answerDialog()
  slow.give(connected)
  await pass()
  screen.getByText('브랜치 연결을 해제했습니다.')
  expect(screen.queryByRole('article')).toBeNull()
})

test('a sync that fails after the user has left says so in a dialog', async () => {
  const { answers, setHidden } = await open(aSummary(aConnection('DONE')), {
    [`POST ${GIT}/connections/5/sync`]: undefined,
  })
  answers[SUMMARY] = aSummary(aConnection('RUNNING'))
  await press('동기화')
  setHidden(true)
  answers[SUMMARY] = aSummary(aConnection('FAILED', { message: 'broken' }))
  await pass(1500)
  expect(await answerDialog()).toBe('broken')
})

test('a sync that fails with the session of its user waits for them', async () => {
  stubDesktop({ clearDesktopSession: async () => {} })
  await open(aSummary(aConnection('DONE')), {
    [`POST ${GIT}/connections/5/sync`]: refusal(401, 'Expired', 'AUTH_REQUIRED'),
  })
  await press('동기화')
  cleanup()
  expect(getCurrentDecision()).toBeNull()
  changeCurrentUser(context.user)
  await pass()
  expect(await answerDialog()).toBe('요청을 완료하지 못했습니다. 다시 시도해 주세요.')
})

test('a refused name keeps its form; a saved one shows at once', async () => {
  const rename = `PATCH ${GIT}/connections/5/category`
  const { answers } = await open(aSummary(aConnection('DONE')), { [rename]: refusal(409, 'taken') })
  await press('acme/shop main 카테고리 이름 변경')
  fireEvent.change(screen.getByLabelText('새 카테고리 이름'), { target: { value: ' Shop ' } })
  await press('저장')
  expect(screen.getByRole('alert').textContent).toBe('taken')
  answers[rename] = ({ name }: { name: string }) => ({ id: 9, name })
  await press('저장')
  screen.getByText('Shop')
  expect(document.activeElement?.getAttribute('title')).toBe('카테고리 이름 변경')
})

test('an authorisation in the browser leads to the branches; cancelling ends its polls', async () => {
  const openGitAuthorization = vi.fn(async () => true)
  stubDesktop({ openGitAuthorization })
  const poll = `GET ${GIT}/authorizations/a1`
  const { answers, countOf } = await open(aSummary(), {
    [`POST ${GIT}/authorize`]: { attemptId: 'a1', authorizationUrl: 'https://host/consent' },
    [poll]: { status: 'PENDING' },
    [`GET ${GIT}/repositories/3/branches`]: { branches: [{ name: 'trunk', commitSha: 'abc' }] },
  })
  await press('저장소 연결')
  const address = screen.getByLabelText('Git 저장소 URL')
  fireEvent.change(address, { target: { value: SHOP.repositoryUrl } })
  expect(fireEvent.keyDown(address, { key: 'Enter', isComposing: true })).toBe(false)
  await press('Git 인증하고 계속')
  expect(openGitAuthorization).toHaveBeenCalledWith('https://host/consent')
  await pass(3000)
  await press('취소')
  await pass(10_000)
  expect(countOf(poll)).toBe(2)

  answers[poll] = { status: 'CONNECTED', authorizationId: SHOP.id }
  await press('Git 인증하고 계속')
  await pass(1000)
  await pass()
  screen.getByDisplayValue('shop · trunk')
})

test('a failed connection that is tried again from the list closes the panel; the next waits for another branch', async () => {
  const branches = ['main', 'next'].map((name) => ({ name, commitSha: 'abc' }))
  const { answers } = await open(aSummary(), {
    [`GET ${GIT}/repositories/3/branches`]: { branches },
    [`POST ${GIT}/connections`]: undefined,
    [`POST ${GIT}/connections/5/sync`]: undefined,
  })
  const panel = () => screen.queryByRole('region', { name: '문서 동기화 설정' })
  await press('저장소 연결')
  await press(SHOP.repositoryPath)
  answers[SUMMARY] = aSummary(aConnection('FAILED', { message: 'a draft is open' }))
  await press('연결하고 동기화')
  expect(panel()?.textContent).toContain('a draft is open')
  answers[SUMMARY] = aSummary(aConnection('DONE'))
  await press('재시도')
  expect(panel()).toBeNull()

  await press('저장소 연결')
  await press(SHOP.repositoryPath)
  expect(screen.getByLabelText<HTMLInputElement>('선택한 브랜치').value).toBe('')
  fireEvent.click(screen.getByTitle('next'))
  screen.getByDisplayValue('shop · next')
})

test('a category that is made while the panel is open can be chosen there', async () => {
  const list = 'GET /api/workspaces/7/categories'
  const { answers } = await open(aSummary(), {
    [`GET ${GIT}/repositories/3/branches`]: { branches: [] },
    [list]: [],
  })
  await press('저장소 연결')
  await press(SHOP.repositoryPath)
  fireEvent.click(screen.getByRole('radio', { name: /기존 문서에 연결/ }))
  answers[list] = [{ id: 9, name: 'Orders', parentId: null, sortOrder: 0, documentCount: 2 }]
  act(() => announceChangedDocuments(7))
  await pass()
  screen.getByRole('option', { name: 'Orders · 문서 2개' })
})

test.each([
  ['the button', () => press('분석 취소')],
  ['another agent', async () => act(() => saveLocalAiProvider('claude'))],
  ['the end of the session', async () => act(() => changeCurrentUser(null))],
])('%s ends an analysis on the host, without a word', async (_, end) => {
  const { cancelLocalAiTask } = await openWithWaitingCommit('ready')
  await press('커밋 분석하고 문서 수정')
  screen.getByText('커밋의 API 코드 분석 중')
  expect([wouldDrop('screen'), wouldDrop('workspace')]).toEqual([false, true])
  await end()
  await pass()
  expect(cancelLocalAiTask).toHaveBeenCalledOnce()
  expect([screen.queryByText('분석 취소'), screen.queryByRole('alert')]).toEqual([null, null])
  expect(getCurrentDecision()).toBeNull()
  expect(wouldDrop('workspace')).toBe(false)
})

test('what an analysis has found waits for who comes back to a session that has ended', async () => {
  const { runLocalAiTask } = await openWithWaitingCommit('ready')
  runLocalAiTask.mockResolvedValue(FOUND)
  await press('커밋 분석하고 문서 수정')
  for (const user of [null, context.user]) {
    await act(async () => changeCurrentUser(user))
    screen.getByText('One API')
    expect(wouldDrop('workspace')).toBe(true)
  }
  await press('AI 분석 결과 닫기')
  expect(wouldDrop('workspace')).toBe(false)
})

test.each([
  ['whoever has left the page', cleanup, 'No room'],
  ['nobody who has signed in since', () => changeCurrentUser({ ...aUser(), id: 2 }), undefined],
])('documents that could not be stored are told to %s', async (_, leave, told) => {
  const { runLocalAiTask, applied } = await openWithWaitingCommit('ready')
  runLocalAiTask.mockResolvedValue(FOUND)
  await press('커밋 분석하고 문서 수정')
  await press('문서에 반영')
  await act(async () => leave())
  applied.give(refusal(409, 'No room'))
  await pass()
  expect(await answerDialog()).toBe(told)
})

test.each([
  ['unknown', true],
  ['login-required', false],
] as const)('a tool whose check says %s may analyse: %s', async (authStatus, may) => {
  const { runLocalAiTask } = await openWithWaitingCommit(authStatus)
  await press('커밋 분석하고 문서 수정')
  expect(runLocalAiTask).toHaveBeenCalledTimes(may ? 1 : 0)
  expect(screen.queryByText(/AI에 로그인한 뒤/) === null).toBe(may)
  if (may) await press('분석 취소')

  await press('저장소 연결')
  await press(SHOP.repositoryPath)
  fireEvent.click(screen.getByRole('radio', { name: /AI로 코드 분석/ }))
  expect(screen.getByText('연결하고 AI로 분석').closest('button')?.disabled).toBe(!may)
})

test.each([
  ['is typing', () => {}],
  ['has typed', () => (document.activeElement as HTMLElement).blur()],
])('a push that mends a connection leaves the panel to whoever %s in it', async (_, goOn) => {
  const { answers } = await open(aSummary(), {
    [`GET ${GIT}/repositories/3/branches`]: { branches: [{ name: 'main', commitSha: 'abc' }] },
    [`POST ${GIT}/connections`]: undefined,
  })
  await press('저장소 연결')
  await press(SHOP.repositoryPath)
  answers[SUMMARY] = aSummary(aConnection('FAILED', { message: 'a draft is open' }))
  await press('연결하고 동기화')
  const path = screen.getByLabelText('OpenAPI 파일 경로')
  act(() => path.focus())
  fireEvent.change(path, { target: { value: 'docs/' } })
  act(goOn)
  answers[SUMMARY] = aSummary(aConnection('DONE'))
  act(() => tellWorkspaceNews(7, 'workflow'))
  await pass(500)
  screen.getByDisplayValue('docs/')
  expect(screen.getByLabelText<HTMLInputElement>('선택한 브랜치').value).toBe('')
  expect(screen.queryByText('a draft is open')).toBeNull()
})

test.each([
  ['a colleague has connected', aSummary(), 409],
  ['a push has mended', aSummary(aConnection('FAILED')), 422],
])('a refusal stays readable when %s the branch', async (_, before, status) => {
  const { answers } = await open(before, {
    [`GET ${GIT}/repositories/3/branches`]: { branches: [{ name: 'main', commitSha: 'abc' }] },
    'GET /api/workspaces/7/categories': [{ id: 9, name: 'Orders', parentId: null, sortOrder: 0 }],
    [`POST ${GIT}/connections`]: refusal(status, 'refused so'),
  })
  await press('저장소 연결')
  await press(SHOP.repositoryPath)
  fireEvent.change(screen.getByLabelText('OpenAPI 파일 경로'), { target: { value: 'b.yaml' } })
  await press(/연결하고 동기화$/)
  answers[SUMMARY] = aSummary(aConnection('DONE'))
  act(() => tellWorkspaceNews(7, 'workflow'))
  await pass(500)
  screen.getByText('refused so')
  screen.getByDisplayValue('b.yaml')
})
