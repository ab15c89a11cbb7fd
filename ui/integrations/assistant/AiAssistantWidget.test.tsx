import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { LocalAiChatResult } from '../../../contract/ai.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { publishEndpointTestContext } from '../../core/screens/endpointTestContext.ts'
import { changeCurrentUser } from '../../core/session/currentUser.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { aDocumentDraftDetail } from '../../model/testing/details.ts'
import { saveLocalAiProvider } from '../agent/providerStore.ts'
import { AiAssistantWidget } from './AiAssistantWidget.tsx'
import { aProposal } from './testing.ts'

const confirmAction = vi.hoisted(() => vi.fn())
vi.mock('../../core/dialogs/decisionQueue.ts', () => ({ confirmAction }))

const runLocalAiTask = vi.fn()
const cancelLocalAiTask = vi.fn()
const drafts = { isBeingWritten: vi.fn(), onOpenDraft: vi.fn() }
const CREATE = 'POST /api/workspaces/7/categories'

beforeEach(() => {
  vi.resetAllMocks()
  localStorage.clear()
  changeCurrentUser(aUser())
  saveLocalAiProvider('codex')
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  stubDesktop({ runLocalAiTask, cancelLocalAiTask })
  cancelLocalAiTask.mockResolvedValue(true)
  confirmAction.mockResolvedValue(true)
})
afterEach(() => {
  cleanup()
  changeCurrentUser(null)
  stubDesktop(null)
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }))
const box = () => screen.getByRole<HTMLTextAreaElement>('textbox')
const anAnswer = (values: Partial<LocalAiChatResult>) => ({
  ...{ mode: 'workspace-chat', message: 'Done', actions: [], shortcuts: [], warnings: [] },
  ...values,
})

async function openChat(
  answers = {},
  { demoMode = false, scope = 'TEAM' }: { demoMode?: boolean; scope?: Workspace['scope'] } = {},
) {
  const backend = stubBackend(answers)
  const onNavigate = vi.fn()
  const widget = (workspaceId: number, offered = drafts) => (
    <StrictMode>
      <AiAssistantWidget
        workspace={aWorkspace(workspaceId, { scope })}
        activeMenu="docs"
        availableMenus={['docs', 'ai-integration']}
        screenContext={null}
        {...{ demoMode, onNavigate }}
        drafts={offered}
      />
    </StrictMode>
  )
  const { rerender } = render(widget(7))
  press('Quorvane AI 채팅 열기')
  await screen.findByRole('textbox', { name: '문서 수정이나 API 오류를 물어보세요' })
  return {
    backend,
    onNavigate,
    switchWorkspace: () => rerender(widget(8)),
    offer: (offered: typeof drafts) => rerender(widget(7, offered)),
  }
}

function ask(value: string) {
  fireEvent.change(box(), { target: { value } })
  fireEvent.keyDown(box(), { key: 'Enter' })
}

async function receiveTwoCategories(create: (sent: { name: string }) => unknown) {
  const actions = ['A', 'B'].map((categoryName) =>
    aProposal({ type: 'CREATE_CATEGORY', categoryName }),
  )
  runLocalAiTask.mockResolvedValue(anAnswer({ actions }))
  const chat = await openChat({ [CREATE]: create })
  ask('정리해 줘')
  await screen.findByText('변경 제안 2건')
  return chat
}

it('without an agent keeps the question, but still says how to create a document', async () => {
  saveLocalAiProvider(null)
  const { onNavigate } = await openChat()
  ask('이 API 오류 원인 알려줘')
  expect(screen.getByRole('alert').textContent).toContain('먼저 연결해 주세요')
  expect(box().value).toBe('이 API 오류 원인 알려줘')

  ask('새 API 문서 만들어줘')
  expect([screen.getAllByRole('listitem').length, box().value]).toEqual([6, ''])
  expect(screen.queryByRole('alert')).toBeNull()
  press('AI 에이전트 연결하기')
  expect(onNavigate).toHaveBeenCalledWith('ai-integration', undefined)
  expect(screen.queryByRole('textbox')).toBeNull()
})

it('keeps a question that is typed for its workspace until it is sent', async () => {
  runLocalAiTask.mockResolvedValue(anAnswer({}))
  const { switchWorkspace, offer } = await openChat()
  const reopen = async () => {
    press('Quorvane AI 채팅 열기')
    return (await screen.findByRole<HTMLTextAreaElement>('textbox')).value
  }
  fireEvent.change(box(), { target: { value: 'half a question' } })
  switchWorkspace()
  expect(await reopen()).toBe('')
  offer(drafts)
  expect(await reopen()).toBe('half a question')
  fireEvent.keyDown(box(), { key: 'Enter' })
  await screen.findByText('Done')
  expect(box().value).toBe('')
})

it('takes one question at a time, and answers it also behind a closed panel', async () => {
  const held = heldAnswer()
  runLocalAiTask.mockImplementation(held.answer)
  await openChat({ 'GET /api/workspaces/7/documents': [{ id: 12, title: '주문' }] })
  ask('first')
  ask('second')
  await waitFor(() => expect(runLocalAiTask).toHaveBeenCalled())
  press('AI 채팅 닫기')
  await act(async () => held.give(anAnswer({ message: 'documentId: 12', warnings: ['문서 #12?'] })))
  press('Quorvane AI 채팅 열기')
  expect(screen.getByRole('log').textContent).toMatch(/first‘주문’ 문서‘주문’ 문서\?$/)
  expect(runLocalAiTask.mock.calls).toMatchObject([
    [{ message: 'first', context: { catalogLimitations: ['카테고리 목록 조회 실패'] } }],
  ])
})

it.each([
  ['gives a question that hangs back', () => ask('first'), 'first\n\nsecond'],
  [
    'takes back the one that a button has asked',
    () => {
      const request = { method: 'GET', url: 'https://a.test/', headers: [], body: '' } as const
      const origin = { workspaceId: 7, documentId: null }
      act(() => publishEndpointTestContext(request, null, 'No route', origin))
      press(/오류 분석/)
    },
    'second',
  ],
])('%s after a while, also behind a closed panel', async (_, begin, left) => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const held = heldAnswer()
  runLocalAiTask.mockImplementationOnce(held.answer).mockResolvedValue(anAnswer({}))
  await openChat()
  begin()
  await waitFor(() => expect(runLocalAiTask).toHaveBeenCalled())
  expect(screen.queryByRole('button', { name: '취소' })).toBeNull()
  press('AI 채팅 닫기')
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  vi.useRealTimers()
  expect(cancelLocalAiTask).not.toHaveBeenCalled()
  press('Quorvane AI 채팅 열기')

  fireEvent.change(box(), { target: { value: 'second' } })
  await act(async () => press('취소'))
  expect(cancelLocalAiTask).toHaveBeenCalledWith(runLocalAiTask.mock.lastCall?.[0].taskId)
  await act(async () => held.give(anAnswer({ message: 'Too late' })))
  expect(box().value).toBe(left)
  expect(screen.getByRole('log').textContent).not.toMatch(/first|원인|Too late/)
  expect(screen.queryByRole('alert')).toBeNull()
  press('메시지 보내기')
  await screen.findByText('Done')
})

it('ends the tool and forgets the conversation with the workspace', async () => {
  const held = heldAnswer()
  runLocalAiTask.mockImplementation(held.answer)
  const { switchWorkspace } = await openChat()
  ask('first')
  await waitFor(() => expect(runLocalAiTask).toHaveBeenCalled())
  switchWorkspace()
  expect(cancelLocalAiTask).toHaveBeenCalledWith(runLocalAiTask.mock.lastCall?.[0].taskId)
  await act(async () => held.give(anAnswer({})))
  press('Quorvane AI 채팅 열기')
  expect(screen.getByRole('log').textContent).not.toMatch(/first|Done|확인하고 있어요/)
})

it('hands the evidence to no other tool than the one that was asked', async () => {
  await openChat({
    'GET /api/workspaces/7/activities': () => act(() => saveLocalAiProvider('claude')),
  })
  ask('first')
  await screen.findByText('AI 연결이 변경되었습니다. 다시 요청해 주세요.')
  expect(runLocalAiTask).not.toHaveBeenCalled()
})

it('offers the last test of this workspace, passes it on without keys, and shows a failure', async () => {
  runLocalAiTask.mockRejectedValue(new Error("Error invoking remote method 'x': Error: No quota"))
  await openChat({
    'GET /api/workspaces/7/documents': [
      { id: 31, title: '최근 API 테스트 오류' },
      { id: 32, title: '주문' },
    ],
  })
  const url = 'https://anna:SECRET@shop.test/orders?api_key=SECRET'
  for (const [workspaceId, statusCode] of [
    [7, 404],
    [8, 500],
  ] as const) {
    const result = {
      statusCode,
      statusText: '',
      durationMs: 1,
      finalUrl: url,
      headers: [],
      body: '',
    }
    const request = { method: 'GET', url, headers: [], body: '' } as const
    act(() => publishEndpointTestContext(request, result, null, { workspaceId, documentId: 32 }))
  }
  expect(document.querySelector('.ai-launcher-dot')).not.toBeNull()
  press(/최근 테스트 404/)
  expect((await screen.findByRole('alert')).textContent).toBe('No quota')
  const sent = JSON.stringify(runLocalAiTask.mock.lastCall)
  expect(sent).toContain('shop.test/orders')
  expect(sent).not.toContain('SECRET')
  // Not the one whose title the button's text happens to hold.
  expect(runLocalAiTask.mock.lastCall).toMatchObject([
    { context: { documentEvidence: { documentId: 32 } } },
  ])
})

it('applies nothing unconfirmed, and after a failure only what is still open', async () => {
  const names: string[] = []
  await receiveTwoCategories(({ name }) => (names.push(name) === 2 ? refusal(409, 'Busy') : {}))
  confirmAction.mockResolvedValueOnce(false)
  await act(async () => press('검토한 제안 적용'))
  expect(names).toEqual([])

  press('검토한 제안 적용')
  await screen.findByText('Busy')
  press('검토한 제안 적용')
  await screen.findByRole('button', { name: '적용 완료' })
  expect(names).toEqual(['A', 'B', 'B'])
})

it('sends no further change once somebody else has signed in', async () => {
  const { backend } = await receiveTwoCategories(() => {
    changeCurrentUser(aUser(2))
    return {}
  })
  await act(async () => press('검토한 제안 적용'))
  await waitFor(() => expect(backend.countOf(CREATE)).toBeGreaterThan(0))
  await waitFor(() => expect(screen.queryByText('적용 중')).toBeNull())
  expect(backend.countOf(CREATE)).toBe(1)
})

it.each([
  [21, { workspaceId: 8, canEdit: true }, '다른 워크스페이스의 문서는 수정할 수 없습니다.'],
  [22, { workspaceId: 7, canEdit: false, title: '주문' }, '‘주문’ 문서를 수정할 권한이 없습니다.'],
])('leaves document %i alone', async (documentId, document, reason) => {
  runLocalAiTask.mockResolvedValue(anAnswer({ actions: [aProposal({ documentId })] }))
  await openChat({ [`GET /api/documents/${documentId}`]: document })
  ask('고쳐 줘')
  fireEvent.click(await screen.findByText('검토한 제안 적용'))
  expect((await screen.findByRole('alert')).textContent).toBe(reason)
})

describe("a team's document", () => {
  const START = 'POST /api/documents/23/drafts/start'
  const SAVE = 'PUT /api/drafts/5'
  const draft = aDocumentDraftDetail(5, { sourceDocumentId: 23, description: 'My own words' })

  async function applyTitle(answers = {}, scope: Workspace['scope'] = 'TEAM') {
    const actions = [aProposal({ documentId: 23, title: '주문 목록' })]
    runLocalAiTask.mockResolvedValue(anAnswer({ actions }))
    const document = { id: 23, workspaceId: 7, canEdit: true, title: '주문' }
    const chat = await openChat(
      { 'GET /api/documents/23': document, [START]: draft, ...answers },
      { scope },
    )
    ask('고쳐 줘')
    fireEvent.click(await screen.findByText('검토한 제안 적용'))
    return chat
  }

  it("changes by way of the user's draft, which keeps its own words and opens", async () => {
    const saved = heldAnswer<object>()
    const save = vi.fn((_: object, __: object) => saved.answer())
    const { offer } = await applyTitle({ [SAVE]: save })
    // The frame's way to open it follows the screen that the user has gone to.
    const onOpenDraft = vi.fn()
    offer({ ...drafts, onOpenDraft })
    saved.give({ ...draft, title: '주문 목록' })
    await waitFor(() => expect(onOpenDraft).toHaveBeenCalled())
    expect(onOpenDraft).toHaveBeenCalledWith(expect.objectContaining({ id: 5 }))
    expect(save.mock.calls).toMatchObject([
      [{ title: '주문 목록', description: 'My own words' }, { expectedUpdatedAt: draft.updatedAt }],
    ])
    expect(screen.queryByRole('textbox')).toBeNull()
  })

  it('opens its draft beside the next question, if that is being typed by then', async () => {
    const saved = heldAnswer<object>()
    await applyTitle({ [SAVE]: saved.answer })
    fireEvent.change(box(), { target: { value: 'And then' } })
    saved.give({ ...draft, title: '주문 목록' })
    await waitFor(() => expect(drafts.onOpenDraft).toHaveBeenCalled())
    expect(box().value).toBe('And then')
  })

  it('opens its draft without taking the caret from another field', async () => {
    const saved = heldAnswer<object>()
    await applyTitle({ [SAVE]: saved.answer })
    const field = document.body.appendChild(document.createElement('input'))
    field.focus()
    saved.give({ ...draft, title: '주문 목록' })
    await waitFor(() => expect(drafts.onOpenDraft).toHaveBeenCalled())
    expect(document.activeElement).toBe(field)
    field.remove()
  })

  it('stays while its draft waits for review, and the reason is told', async () => {
    await applyTitle({ [START]: refusal(409, 'Under review') })
    expect((await screen.findByRole('alert')).textContent).toBe('Under review')
    expect(drafts.onOpenDraft).not.toHaveBeenCalled()
  })

  it.each(['TEAM', 'PERSONAL'] as const)('stays once it has changed since: %s', async (scope) => {
    const listed = [{ id: 23, title: '주문', latestVersionNumber: 1 }]
    const { backend } = await applyTitle({ 'GET /api/workspaces/7/documents': listed }, scope)
    expect((await screen.findByRole('alert')).textContent).toContain('제안 후에 변경되었습니다.')
    expect(backend.calls.at(-1)).toBe('GET /api/documents/23')
  })

  it.each(['TEAM', 'PERSONAL'] as const)('stays while its user writes: %s', async (scope) => {
    drafts.isBeingWritten.mockReturnValue(true)
    const { backend } = await applyTitle({}, scope)
    expect((await screen.findByRole('alert')).textContent).toContain('저장하지 않은 내용')
    expect(backend.calls.at(-1)).toBe('GET /api/documents/23')
  })
})

it('answers by itself in the demo, and leads to a sample document', async () => {
  const { onNavigate } = await openChat({}, { demoMode: true })
  ask('주문 동기화 작업 생성은 어디 있어?')
  fireEvent.click(await screen.findByText('‘주문 동기화 작업 생성’ 열기'))
  expect(onNavigate).toHaveBeenCalledWith('docs', { id: 9502, title: '주문 동기화 작업 생성' })
  expect(runLocalAiTask).not.toHaveBeenCalled()
})
