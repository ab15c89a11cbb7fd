/*
 * Renders the inbox with one unknown and one known notification and compares the texts of their
 * entries.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { NotificationType } from '../../../contract/api/notifications.ts'
import { aNotification } from '../../core/testing/records.ts'
import { NotificationInbox } from './NotificationInbox.tsx'

const nothing = async () => {}

it('takes a kind that it does not know for no other one, and shows what stands in it', () => {
  // The cast lets in a type outside the union, as a backend could send one at run time.
  const type = 'SENT_BY_A_NEWER_BACKEND' as NotificationType
  const message = '문서가 보관되었습니다.'
  render(
    <NotificationInbox
      notifications={[aNotification(1, { type, message }), aNotification(2)]}
      unreadCount={2}
      isLoading={false}
      workspaceNameById={new Map()}
      onOpen={nothing}
      onRead={nothing}
      onReadAll={nothing}
      onSelect={nothing}
    />,
  )
  // The entries exist only while the panel is shown, so it has to be opened first.
  fireEvent.click(screen.getByTitle('알림함'))
  const [unknown, publication] = screen.getAllByRole('listitem')
  // The unknown kind gets the general label and its own message. The known one below shows the
  // fixed text of its kind.
  expect(unknown?.textContent).toMatch(/알림.*Orders 1문서가 보관되었습니다\./)
  expect(unknown?.textContent).not.toContain('배포')
  expect(publication?.textContent).toMatch(/새 배포.*Orders 2최신 배포가 올라왔습니다\./)
})
