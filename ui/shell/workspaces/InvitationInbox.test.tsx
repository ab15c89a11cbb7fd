import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { PendingInvitation } from '../../../contract/api/workspaces.ts'
import { InvitationInbox } from './InvitationInbox.tsx'

afterEach(cleanup)

const anInvitation = (expiresAt: string | null): PendingInvitation => ({
  id: 4,
  workspaceId: 5,
  workspaceName: '파트너 API 운영팀',
  workspaceScope: 'TEAM',
  invitedByName: '한서윤',
  role: 'EDITOR',
  expiresAt,
})

const open = (expiresAt: string | null, onAnswer = async () => {}) => {
  const onAccept = vi.fn(onAnswer)
  render(
    <InvitationInbox
      invitations={[anInvitation(expiresAt)]}
      isLoading={false}
      updatingInvitationId={null}
      onOpen={() => {}}
      onAccept={onAccept}
      onDecline={onAnswer}
    />,
  )
  fireEvent.click(screen.getByTitle('워크스페이스 초대함'))
  return onAccept
}

it.each([
  { expiresAt: '2999-01-01T00:00:00Z', text: /^만료 2999/, isOpen: true },
  { expiresAt: null, text: '만료 정보 없음', isOpen: true },
  { expiresAt: '2020-01-01T00:00:00Z', text: /^만료됨 · 2020/, isOpen: false },
  { expiresAt: 'soon', text: /^만료됨 · 만료 정보 없음/, isOpen: false },
])('an invitation until $expiresAt can be accepted: $isOpen', ({ expiresAt, text, isOpen }) => {
  const onAccept = open(expiresAt)
  expect(screen.getByText(text)).toBeDefined()
  fireEvent.click(screen.getByRole('button', { name: '수락' }))
  expect(onAccept).toHaveBeenCalledTimes(isOpen ? 1 : 0)
})

it.each(['수락', '거절'])('says why %s did not work', async (name) => {
  open(null, async () => {
    throw new Error('이미 처리된 초대입니다.')
  })
  fireEvent.click(screen.getByRole('button', { name }))
  await screen.findByText('이미 처리된 초대입니다.')
})
