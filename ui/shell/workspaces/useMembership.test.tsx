/*
 * Runs useMembership against a stubbed backend and checks what its actions leave in the lists, in
 * the channel messages and among the sent requests. The settings helper renders the hook and waits
 * for the first load, so each test starts with its lists already read. Tests spread their own
 * answers over the shared ones, and they change the workspace or the consent by rendering again.
 * The deletion question is answered through the decision queue, with no dialog on screen.
 */
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import type { Workspace, WorkspaceInvitation } from '../../../contract/api/workspaces.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { translate } from '../../core/language/translate.ts'
import { aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { useMembership } from './useMembership.ts'

const anInvitation = (id: number, changes: Partial<WorkspaceInvitation> = {}) => ({
  id,
  status: 'PENDING',
  role: 'WORKER',
  invitedEmail: `user${id}@example.com`,
  mailSent: true,
  mailStatusMessage: null,
  ...changes,
})

const answers = {
  'GET /api/workspaces/1/members': [],
  'GET /api/workspaces/1/invitations': [anInvitation(1)],
  'GET /api/workspaces/2/members': [],
  'GET /api/workspaces/2/invitations': [],
}

interface Props {
  readonly workspace: Workspace
  readonly mayLeave?: boolean
}

const settings = async (workspace: Workspace) => {
  const onWorkspaceLeft = vi.fn()
  const hook = renderHook(
    (props: Props) =>
      useMembership({
        workspace: props.workspace,
        isShown: true,
        // Read from the props at call time, so a rerender can turn consent into refusal; without a
        // value the user agrees.
        mayLeave: async () => props.mayLeave ?? true,
        onUsageChanged: () => {},
        onWorkspaceLeft,
      }),
    { initialProps: { workspace } as Props },
  )
  await waitFor(() => expect(hook.result.current.isLoaded).toBe(true))
  return { ...hook, onWorkspaceLeft }
}

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

it('keeps an invitation whose mail was not sent, and asks to pass its link on', async () => {
  stubBackend({
    ...answers,
    'POST /api/workspaces/1/invitations': anInvitation(2, { mailSent: false }),
  })
  const { result } = await settings(aWorkspace(1))
  await act(async () =>
    expect(await result.current.invite({ email: 'a@example.com', role: 'WORKER' })).toBe(true),
  )
  // The new invitation 2 stands before invitation 1, which the first load brought.
  expect(result.current.invitations.map(({ id }) => id)).toEqual([2, 1])
  expect(result.current.invitationChannel.message).toEqual({
    text: '메일을 보내지 못했습니다. 초대 링크 복사로 직접 전달해 주세요.',
    tone: 'error',
  })

  // The language outlives the hook, so it is put back even when an expectation below fails.
  onTestFinished(() => setAppLanguage('ko'))
  await act(() => setAppLanguage('en'))
  // The message was made in Korean. Translating its text again must leave no Hangul, which also
  // covers the mail status put inside the sentence.
  expect(translate(result.current.invitationChannel.message.text)).not.toMatch(/[가-힣]/)
})

it('puts no late answer into the workspace that is open by then', async () => {
  const late = heldAnswer<unknown>()
  stubBackend({ ...answers, 'POST /api/workspaces/1/invitations': late.answer })
  const { result, rerender } = await settings(aWorkspace(1))
  // Not awaited here: the answer is held back until workspace 2 has loaded.
  const inviting = result.current.invite({ email: 'a@example.com', role: 'WORKER' })
  rerender({ workspace: aWorkspace(2) })
  await waitFor(() => expect(result.current.isLoaded).toBe(true))
  await act(async () => {
    // An unsent mail would bring both a new row and an error message, so the two checks below
    // would notice either one slipping through.
    late.give(anInvitation(2, { mailSent: false }))
    await inviting
  })
  expect(result.current.invitations).toEqual([])
  expect(result.current.invitationChannel.message.text).toBe('')

  rerender({ workspace: aWorkspace(1) })
  expect(result.current.invitationChannel.message.text).toBe('')
})

it('asks for the sent invitations only as an administrator', async () => {
  const backend = stubBackend(answers)
  const { result } = await settings(aWorkspace(1, { currentUserRole: 'EDITOR' }))
  expect(result.current.invitations).toEqual([])
  expect(backend.calls).toEqual(['GET /api/workspaces/1/members'])
})

it('leaves a workspace only when the user gives up what is unsaved there', async () => {
  const backend = stubBackend({ ...answers, 'POST /api/workspaces/1/leave': refusal(409, 'last') })
  const { result, rerender, onWorkspaceLeft } = await settings(aWorkspace(1))
  // A refusal ends the action before any request goes out; the later call, with consent, reaches
  // the backend and returns false because of its 409.
  rerender({ workspace: aWorkspace(1), mayLeave: false })
  await act(async () => expect(await result.current.leave()).toBe(false))
  expect(backend.countOf('POST /api/workspaces/1/leave')).toBe(0)

  rerender({ workspace: aWorkspace(1), mayLeave: true })
  await act(async () => expect(await result.current.leave()).toBe(false))
  expect(result.current.managementChannel.message).toEqual({ text: 'last', tone: 'error' })
  expect(onWorkspaceLeft).not.toHaveBeenCalled()
})

it('deletes a workspace with all that its question named, and asks anew when that has changed', async () => {
  // Each reading of the impact takes the next entry, so the first question names 1 document and
  // the second names 2.
  const impacts = [1, 2].map((count) => ({
    receivedDocumentCount: count,
    recipientCount: 1,
    state: `state ${count}`,
  }))
  // The push below returns the new length: 1 for the first deletion, which is refused as changed,
  // and 2 for the second, which goes through.
  const sent: unknown[] = []
  stubBackend({
    ...answers,
    'GET /api/workspaces/1/impact': () => impacts.shift(),
    'DELETE /api/workspaces/1': (_: unknown, query: object) =>
      sent.push(query) === 1 ? refusal(409, 'Changed', 'DELETION_CHANGED') : undefined,
  })
  const { result, onWorkspaceLeft } = await settings(aWorkspace(1))
  const agreeTo = async (text: string) => {
    await waitFor(() => expect(getCurrentDecision()?.message).toContain(text))
    await act(async () => resolveDecision(getCurrentDecision()?.id ?? 0, true))
  }
  // Stays pending until both questions are answered, so it is awaited after them.
  const deletion = result.current.deleteWorkspace()
  await agreeTo('문서 1건을 더 이상 볼 수 없습니다.')
  await agreeTo('문서 2건을 더 이상 볼 수 없습니다.')
  await act(async () => expect(await deletion).toBe(true))
  // Each request carries the state belonging to the question that was agreed to just before it.
  expect(sent).toEqual([{ expectedState: 'state 1' }, { expectedState: 'state 2' }])
  expect(onWorkspaceLeft).toHaveBeenCalledWith(1)
})
