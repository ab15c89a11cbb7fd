import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { NotificationType } from '../../../contract/api/notifications.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { aNotification } from '../../core/testing/records.ts'
import { useNotificationSelection } from './useNotificationSelection.ts'

afterEach(() => {
  cleanup()
  while (getCurrentDecision()) resolveDecision(getCurrentDecision()?.id ?? 0, true)
})

interface Situation {
  readonly activeWorkspaceId?: number
  readonly mayLeave?: boolean
  readonly isMember?: boolean
  readonly opens?: boolean
}

it.each<[string, Situation, NotificationType, boolean]>([
  ['is read once the user is there', {}, 'DOCUMENT_APPROVED', true],
  ['leads into another workspace', { activeWorkspaceId: 2 }, 'PENDING_SHARE_REQUESTED', true],
  [
    'stays unread if the user stays',
    { activeWorkspaceId: 2, mayLeave: false },
    'DOCUMENT_APPROVED',
    false,
  ],
  [
    'stays unread without its workspace',
    { activeWorkspaceId: 2, isMember: false },
    'PUBLISHED_DOCUMENT_UPDATED',
    false,
  ],
  [
    'stays unread if the user keeps what is on screen',
    { opens: false },
    'DOCUMENT_APPROVED',
    false,
  ],
])('a notification %s', async (_, situation, type, isRead) => {
  const { activeWorkspaceId = 1, mayLeave = true, isMember = true, opens = true } = situation
  const open = vi.fn(async () => opens)
  const markRead = vi.fn(async () => {})
  const { result } = renderHook(() =>
    useNotificationSelection({
      activeWorkspaceId,
      mayLeave: async () => mayLeave,
      selectWorkspace: async () => isMember,
      markRead,
      openDocument: open,
      openReceived: open,
    }),
  )
  await act(async () => void result.current(aNotification(5, { type, targetWorkspaceId: 1 })))
  expect(markRead.mock.calls).toEqual(isRead ? [[5]] : [])
  expect(open).toHaveBeenCalledTimes(mayLeave && isMember ? 1 : 0)
  expect(getCurrentDecision() !== null).toBe(!isMember)
})
