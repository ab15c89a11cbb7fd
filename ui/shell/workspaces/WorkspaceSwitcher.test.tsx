/*
 * Tests the switcher with its real list and dialogs, by pressing buttons and filling fields. The
 * mocks onCreate and onInvite take the place of requests and report success unless a test says
 * otherwise. News from outside is played by rendering again with other props, while the open
 * dialog and the typed invitation are the switcher's own state and carry over.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import type { ComponentProps } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { failed, NO_MESSAGE } from '../../core/message.ts'
import { aWorkspace } from '../../core/testing/records.ts'
import { WorkspaceSwitcher } from './WorkspaceSwitcher.tsx'

/**
 * The only personal workspace is a sample, which the suggested names must not count.
 */
const sample = aWorkspace(1, { scope: 'PERSONAL', sampleWorkspace: true })
/**
 * The defaults of the record make a team that the user administers; the invitation tests depend on
 * it.
 */
const team = aWorkspace(2)
const onCreate = vi.fn(async () => true)
const onInvite = vi.fn(async () => true)

// Clearing forgets the recorded calls but keeps the implementations, so both mocks still resolve
// to true.
beforeEach(() => {
  onCreate.mockClear()
  onInvite.mockClear()
})
afterEach(cleanup)

/**
 * Returns the element without rendering it, so it serves both render and rerender. The overrides
 * are spread last and win.
 */
const switcher = (
  activeWorkspace: Workspace,
  more: Partial<ComponentProps<typeof WorkspaceSwitcher>> = {},
) => (
  <WorkspaceSwitcher
    workspaces={[sample, team]}
    activeWorkspace={activeWorkspace}
    defaultWorkspaceId={null}
    list="known"
    isReading={false}
    creation={{ running: null, message: NO_MESSAGE, clearMessage: () => {} }}
    isInviting={false}
    error=""
    invitationMessage={NO_MESSAGE}
    onSelect={() => {}}
    onCloseInvitationMessage={() => {}}
    onRetry={() => {}}
    {...{ onCreate, onInvite, ...more }}
  />
)
const show = (activeWorkspace: Workspace) => render(switcher(activeWorkspace))
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }))
const nameField = () => screen.getByLabelText<HTMLInputElement>('워크스페이스 이름')

it('suggests names that count neither the sample nor the other kind', async () => {
  show(team)
  press('새 공간')
  // One team that is no sample exists, so the suggestion is number 2.
  expect(nameField().value).toBe('협업 워크스페이스 2')
  press(/개인 스튜디오/)
  expect(nameField().value).toBe('나의 문서 스튜디오')

  // A name of nothing but spaces falls back to the suggestion.
  fireEvent.change(nameField(), { target: { value: '  ' } })
  press('워크스페이스 만들기')
  expect(onCreate).toHaveBeenCalledExactlyOnceWith({
    name: '나의 문서 스튜디오',
    scope: 'PERSONAL',
  })
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
})

it('keeps the dialog with its name when nothing was created', async () => {
  onCreate.mockResolvedValueOnce(false)
  show(team)
  press('새 공간')
  fireEvent.change(nameField(), { target: { value: '결제' } })
  press('워크스페이스 만들기')
  await waitFor(() => expect(onCreate).toHaveBeenCalledOnce())
  expect(nameField().value).toBe('결제')
})

it('tells how a creation failed in its dialog, and under the switcher once that is closed', async () => {
  const clearMessage = vi.fn()
  const creation = { running: null, message: failed('too many'), clearMessage }
  // The line under the switcher includes the label of its retry button, which tells it apart from
  // the alert in the dialog.
  const alerts = () => screen.queryAllByRole('alert').map(({ textContent }) => textContent)
  const { rerender } = show(team)
  press('새 공간')
  // An error of the list is shown under the switcher even while the create dialog is open.
  rerender(switcher(team, { error: 'later' }))
  expect(alerts()).toEqual(['later 다시 불러오기'])
  rerender(switcher(team, { creation }))
  expect(alerts()).toEqual(['too many'])
  press('취소')
  await waitFor(() => expect(alerts()).toEqual(['too many 다시 불러오기']))
  press('새 공간')
  // The dialog was opened twice, but the first time with the default creation, whose clearMessage
  // is another function.
  expect(clearMessage).toHaveBeenCalledOnce()
})

// Each refused case breaks just one condition: the role, the scope or the sample mark.
it.each([
  { who: 'the administrator of a team', workspace: team, mayInvite: true },
  { who: 'an editor', workspace: aWorkspace(2, { currentUserRole: 'EDITOR' }), mayInvite: false },
  { who: 'a lone owner', workspace: aWorkspace(2, { scope: 'PERSONAL' }), mayInvite: false },
  { who: 'a sample’s user', workspace: aWorkspace(2, { sampleWorkspace: true }), mayInvite: false },
])('lets $who invite: $mayInvite', ({ workspace, mayInvite }) => {
  show(workspace)
  const buttons = screen.queryAllByRole('button', { name: '현재 팀에 초대' })
  expect(buttons).toHaveLength(mayInvite ? 1 : 0)
})

it('invites a valid address, in lower case', () => {
  show(team)
  press('현재 팀에 초대')
  const email = screen.getByLabelText('초대 이메일')
  fireEvent.change(email, { target: { value: 'doyun@example' } })
  press('초대 보내기')
  expect(screen.getByText('이메일 형식으로 입력해 주세요.')).toBeDefined()
  // The space in front and the capitals must both be gone from what is sent.
  fireEvent.change(email, { target: { value: ' DOYUN@example.com' } })
  press('초대 보내기')
  expect(onInvite).toHaveBeenCalledExactlyOnceWith({ email: 'doyun@example.com', role: 'WORKER' })
})

it('closes the invitation with the role that may send it', () => {
  const { rerender } = show(team)
  press('현재 팀에 초대')
  // Same team id, lesser role: losing the right alone has to close the dialog.
  rerender(switcher(aWorkspace(2, { currentUserRole: 'EDITOR' })))
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('does not invite into another team when this one closes', () => {
  const { rerender } = show(team)
  const email = () => screen.getByLabelText<HTMLInputElement>('초대 이메일')
  press('현재 팀에 초대')
  fireEvent.change(email(), { target: { value: 'doyun@example.com' } })
  press('취소')
  press('현재 팀에 초대')
  expect(email().value).toBe('doyun@example.com')
  // The draft belongs to team 2, so team 3 neither keeps the dialog nor finds the address in it.
  rerender(switcher(aWorkspace(3)))
  expect(screen.queryByRole('dialog')).toBeNull()
  press('현재 팀에 초대')
  expect(email().value).toBe('')
})
