/*
 * Renders the whole page against a stubbed desktop host and backend, and checks what the user sees
 * and which host calls are made. Each test starts with open, which signs a user in, saves Codex as
 * the chosen tool and returns the host's mocks with a way to send progress. The short helpers
 * button and press then find controls by their accessible names. Tests change the host by
 * overriding its members, and the backend by swapping its answers between clicks.
 */
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type {
  LocalAiClientStatus,
  LocalAiTaskProgress,
  LocalAiTaskRequest,
} from '../../../contract/ai.ts'
import type { WorkspaceRole } from '../../../contract/api/workspaces.ts'
import { wouldDrop } from '../../core/dialogs/unsavedWork.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { changeCurrentUser } from '../../core/session/currentUser.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { DEMO_LOCAL_AI_AGENTS } from '../agent/demoAgents.ts'
import { readLocalAiProvider, saveLocalAiProvider } from '../agent/providerStore.ts'
import { LocalAiIntegrationPage } from './LocalAiIntegrationPage.tsx'

const ANALYZE = 'AI로 문서 초안 만들기'
const CREATE = '검토한 내용으로 문서 만들기'
const IMPORTS = 'POST /api/workspaces/1/imports/openapi'
const RESULT = { mode: 'source-import', summary: '요약', openApiJson: '{}', warnings: [] }
/**
 * One operation without a category, so the row for uncategorized ones is the sign that the preview
 * has arrived.
 */
const PREVIEW = {
  totalOperationCount: 1,
  categories: [],
  uncategorizedOperations: [{}],
  warnings: [],
}

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  // Host, saved provider and fake timers outlive a render, so each is reset or the next test would
  // start with them.
  stubDesktop(null)
  localStorage.clear()
})

// Only a definite answer drops the saved choice; "unknown" keeps it although the tool is not
// authenticated.
test.each([
  ['unknown', 'codex'],
  ['login-required', null],
  ['not-installed', null],
] as const)('after a check that says %s the agent is %s', async (authStatus, kept) => {
  const codex = { ...DEMO_LOCAL_AI_AGENTS[0], authStatus, authenticated: false }
  await open({ listLocalAiClients: async () => [codex as LocalAiClientStatus] })
  expect(readLocalAiProvider()).toBe(kept)
  expect(screen.queryByText('연결되지 않음') === null).toBe(kept !== null)
})

test('an older host is told by the restart notice alone', async () => {
  const failure = new Error("No handler registered for 'quorvane:list-local-ai-clients'")
  // Both calls fail with the same missing handler, so the check and the folder selection could
  // each add an error of their own beside the notice.
  const refuse = () => Promise.reject(failure)
  await open({ listLocalAiClients: refuse, selectLocalAiSource: refuse })
  await press(/프로젝트 폴더 첨부/)
  expect(screen.getByText('데스크톱 앱 재시작이 필요합니다.')).toBeTruthy()
  expect(screen.queryByText(/로컬 AI 브리지를 시작하려면/)).toBeNull()
  // A check that fails says nothing about the tool, so the choice survives.
  expect(readLocalAiProvider()).toBe('codex')
})

test('an older host analyses without phases, and says that it has to be renewed to cancel', async () => {
  // An undefined member replaces the one from open, which plays a host that lacks it.
  await open({ onLocalAiTaskProgress: undefined, cancelLocalAiTask: undefined })
  await press(/프로젝트 폴더 첨부/)
  await press(ANALYZE)
  expect(screen.getByText('코드와 API 구조를 분석하고 있어요')).toBeTruthy()
  await press('분석 취소')
  expect(screen.getByRole('alert').textContent).toMatch(/^분석 취소 기능을 사용하려면/)
  // Even without a cancel call the page leaves the analysis, so a new one can be started.
  expect(button(ANALYZE).disabled).toBe(false)
})

test('a browser offers only the way to the application', async () => {
  await open(null)
  const link = screen.getByRole('link', { name: '데스크톱 앱 받기' })
  expect(link.getAttribute('href')).toBe('/downloads/desktop-latest.html')
  const usable = screen
    .getAllByRole<HTMLButtonElement>('button')
    .filter(({ disabled }) => !disabled)
  // The link is no button and is checked apart. textContent joins the label and its hint without a
  // space.
  expect(usable.map(({ textContent }) => textContent)).toEqual(['추가 지시사항선택'])
})

test('a viewer learns before the analysis that it could not be stored', async () => {
  await open({}, 'VIEWER')
  await press(/프로젝트 폴더 첨부/)
  // The folder can still be attached; it is the analysis that the role blocks.
  expect(button(ANALYZE).disabled).toBe(true)
  expect(screen.getByText('이 작업을 수행할 권한이 없습니다.')).toBeTruthy()
})

test('phases only move forward, the clock runs, and the page takes its task with it', async () => {
  const host = await open({})
  await press(/프로젝트 폴더 첨부/)
  // Switched on after the folder is attached and before the analysis starts, so the elapsed time
  // counts from zero under the test's control.
  vi.useFakeTimers()
  await press(ANALYZE)
  // The page makes up the id itself, so it is read from the request the host received.
  const taskId = host.runLocalAiTask.mock.lastCall?.[0].taskId ?? ''
  host.progress({ taskId, phase: 'analyzing' })
  // A phase earlier than the current one, then one for another task: neither may change the text,
  // which stays at "analyzing". The 60000 ms that follow read as 1 minute 0 seconds.
  host.progress({ taskId, phase: 'checking-source' })
  host.progress({ taskId: 'another-task', phase: 'validating' })
  act(() => vi.advanceTimersByTime(60_000))
  expect(screen.getByRole('status', { name: '코드 분석 진행 상태' }).textContent).toMatch(
    /^코드와 API 구조를 분석하고 있어요1분 0초AI 분석 결과를 기다리고/,
  )
  // Unmounts the page in mid-analysis, which has to cancel the task on the host.
  cleanup()
  expect(host.cancelLocalAiTask).toHaveBeenCalledWith(taskId)
})

test('an instruction and a preview are asked about until the documents are there', async () => {
  stubBackend({
    [`${IMPORTS}/preview`]: PREVIEW,
    [`${IMPORTS}/commit`]: { createdDraftIds: [], changedCategoryIds: [], updatedDocumentCount: 1 },
  })
  const host = await open({})
  // The first value is for leaving the screen, the second for leaving the workspace. An
  // instruction or a preview counts as lost only with the workspace; an attached folder alone
  // counts for neither.
  const steps = () => [wouldDrop('screen'), wouldDrop('workspace')]
  await press(/프로젝트 폴더 첨부/)
  expect(steps()).toEqual([false, false])
  await press(/^추가 지시사항/)
  fireEvent.change(screen.getByLabelText('추가 지시사항'), { target: { value: 'No admin' } })
  expect(steps()).toEqual([false, true])
  // fireEvent returns false when a listener prevented the default, so false means the page holds
  // the window open.
  const mayClose = () => fireEvent(window, new Event('beforeunload', { cancelable: true }))
  expect(mayClose()).toBe(false)

  await press(ANALYZE)
  expect(mayClose()).toBe(true)
  // Signing out cancels the running task, yet the same user finds the typed instruction again on
  // return.
  await act(async () => changeCurrentUser(null))
  expect(host.cancelLocalAiTask).toHaveBeenCalledOnce()
  await act(async () => changeCurrentUser({ ...aUser(), demoMode: false }))
  expect(screen.getByDisplayValue('No admin')).toBeTruthy()
  // Until now the mock returned a promise that never settles; from here an analysis finishes at
  // once.
  host.runLocalAiTask.mockResolvedValue(RESULT)
  await press(ANALYZE)
  await screen.findByText('미분류')
  expect(steps()).toEqual([false, true])
  await press(CREATE)
  await screen.findByText(/기존 문서 수정 1건/)
  expect(steps()).toEqual([false, false])
})

test('a cancel keeps the folder, and a refused creation keeps the preview or renews it', async () => {
  const backend = stubBackend({
    [`${IMPORTS}/preview`]: PREVIEW,
    [`${IMPORTS}/commit`]: refusal(409, '지금은 안 됩니다.'),
  })
  const host = await open({})
  await press(/프로젝트 폴더 첨부/)
  await press(ANALYZE)
  await press('분석 취소')
  await screen.findByText(/코드 분석을 취소했습니다/)
  expect(host.cancelLocalAiTask).toHaveBeenCalledOnce()

  host.runLocalAiTask.mockResolvedValue(RESULT)
  // No folder is attached again, so this press works only if the cancel kept it.
  await press(ANALYZE)
  const found = await screen.findByText('미분류')
  const request = screen.getByText(/아래 카테고리와 API 문서를 확인/)
  // The preview has to come after the line that asks the user to check it, in document order.
  expect(request.compareDocumentPosition(found)).toBe(Node.DOCUMENT_POSITION_FOLLOWING)
  await press(CREATE)
  await screen.findByText('지금은 안 됩니다.')

  const categories = [{ name: '주문', operationCount: 1, operations: [] }]
  backend.answers[`${IMPORTS}/preview`] = { ...PREVIEW, categories }
  // The earlier refusal without this code left the preview alone. With it the page fetches the
  // preview again, and the new category shows up.
  backend.answers[`${IMPORTS}/commit`] = refusal(409, '변경되었습니다.', 'IMPORT_CHANGED')
  await press(CREATE)
  await screen.findByText('변경되었습니다.')
  await screen.findByText('주문')
  backend.answers[`${IMPORTS}/commit`] = {
    createdDraftIds: [],
    changedCategoryIds: [],
    updatedDocumentCount: 1,
  }
  await press(CREATE)
  await screen.findByText(/기존 문서 수정 1건/)
})

test('the demo shows the whole way without a host or a backend', async () => {
  const backend = stubBackend({})
  await open(null, 'ADMIN', true)
  // open saves its choice without the demo flag, so the demo still needs an agent connected by
  // hand.
  fireEvent.click(screen.getAllByRole('button', { name: '기본 에이전트로 연결' })[0] as HTMLElement)
  await press(ANALYZE)
  await waitFor(() => button(CREATE))
  await press(CREATE)
  await screen.findByText(/데모에서는 반영 흐름만/)
  expect(backend.calls).toEqual([])
})

/** The page of a user who has chosen Codex; without `members` in a browser. */
async function open(members: object | null, role: WorkspaceRole = 'ADMIN', demoMode = false) {
  // Does nothing until the page subscribes. The returned progress function looks it up at each
  // call, so it reaches the latest listener.
  let tell = (_progress: LocalAiTaskProgress) => {}
  const host = {
    listLocalAiClients: async () => DEMO_LOCAL_AI_AGENTS,
    selectLocalAiSource: async () => ({ id: 'id', name: 'shop', kind: 'directory' }),
    runLocalAiTask: vi.fn((_request: LocalAiTaskRequest) => new Promise(() => {})),
    cancelLocalAiTask: vi.fn(async () => true),
    onLocalAiTaskProgress: (listener: typeof tell) => {
      tell = listener
      return () => {}
    },
  }
  // Given members win over the defaults, but the object returned below holds the default mocks,
  // not the overrides.
  stubDesktop(members && { ...host, ...members })
  const user = { ...aUser(), demoMode }
  changeCurrentUser(user)
  saveLocalAiProvider('codex')
  const workspace = aWorkspace(1, { scope: 'TEAM', currentUserRole: role })
  // The async act lets the first tool check settle before a test looks at the page.
  await act(async () => {
    render(
      <ScreenContext value={{ user, workspace, navigate: () => {} }}>
        <LocalAiIntegrationPage />
      </ScreenContext>,
    )
  })
  return { ...host, progress: (progress: LocalAiTaskProgress) => act(() => tell(progress)) }
}

const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name })
const press = (name: string | RegExp) => act(async () => void fireEvent.click(button(name)))
