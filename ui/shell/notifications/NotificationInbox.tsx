/*
 * Shows the unread count on a header button and the notifications in a panel below it. List and
 * count come from the owner and no copy is kept here: opening, reading and selecting are passed up
 * through callbacks, and the display changes when new props arrive. The only state is whether the
 * panel is open. The texts of an entry depend on its kind, looked up by `notificationKind`.
 */
import { Bell } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Notification } from '../../../contract/api/notifications.ts'
import { Button } from '../../core/components/Button.tsx'
import { Count } from '../../core/components/Count.tsx'
import { Dot } from '../../core/components/Dot.tsx'
import { Popover } from '../../core/dialogs/Popover.tsx'
import { useExitPresence } from '../../core/dialogs/useExitPresence.ts'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { HeaderText } from '../frame/HeaderText.tsx'
import { notificationKind } from './kinds.ts'
import '../frame/inbox.css'
import './NotificationInbox.css'

interface NotificationInboxProps {
  readonly notifications: readonly Notification[]
  /**
   * Shown as given and not derived from the list; above zero it also brings up the button that
   * marks all as read.
   */
  readonly unreadCount: number
  readonly isLoading: boolean
  /**
   * May lack a workspace, in which case the entry shows a general source text.
   */
  readonly workspaceNameById: ReadonlyMap<number, string>
  /**
   * Called when the panel opens, not when it closes. Its result is ignored.
   */
  readonly onOpen: () => unknown
  readonly onRead: (id: number) => Promise<unknown>
  readonly onReadAll: () => Promise<unknown>
  readonly onSelect: (notification: Notification) => void
}

/** The header's button for news about shares, publications and approvals, with its panel. */
export function NotificationInbox({
  notifications,
  unreadCount,
  isLoading,
  workspaceNameById,
  onOpen,
  onRead,
  onReadAll,
  onSelect,
}: NotificationInboxProps) {
  useAppLanguage()
  // The panel is anchored to this button.
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  // `isPresent` outlasts `isOpen`, so the panel stays mounted while it leaves. Rendering by
  // `isOpen` would cut the exit short.
  const { isPresent, state } = useExitPresence(isOpen)
  const toggle = () => {
    // `isOpen` is still the old value here, so false means that this click opens the panel.
    if (!isOpen) void onOpen()
    setIsOpen(!isOpen)
  }
  return (
    <>
      <Button
        ref={button}
        kind="ghost"
        icon={Bell}
        title={translate('알림함')}
        aria-expanded={isOpen}
        onClick={toggle}
      >
        <HeaderText isCounted>{translate('알림')}</HeaderText>
        <Count value={unreadCount} unread />
      </Button>
      {isPresent && (
        <Popover
          anchor={button}
          label={translate('공유 알림')}
          layer="inbox"
          width={400}
          state={state}
          onClose={() => setIsOpen(false)}
        >
          <div className="app-inbox-head">
            <div>
              <h2>{translate('공유 알림')}</h2>
              <p>{translate('공유 요청과 새 배포를 한곳에서 확인합니다.')}</p>
            </div>
            {unreadCount > 0 && (
              <Button onClick={() => ignoreFailure(onReadAll())}>{translate('모두 읽음')}</Button>
            )}
          </div>
          {notifications.length === 0 ? (
            <p className="app-inbox-empty">
              {isLoading
                ? translate('알림을 불러오는 중입니다.')
                : translate('아직 새 공유 알림이 없습니다.')}
            </p>
          ) : (
            <ul className="app-inbox-list">
              {notifications.map((notification) => (
                <li key={notification.id} className="app-inbox-item">
                  <button
                    type="button"
                    className="app-inbox-open"
                    onClick={() => {
                      // The panel closes whatever comes of the selection, and selecting doesn't
                      // mark the notification as read here.
                      setIsOpen(false)
                      onSelect(notification)
                    }}
                  >
                    <NotificationText
                      notification={notification}
                      source={sourceOf(notification, workspaceNameById)}
                    />
                  </button>
                  {!notification.readAt && (
                    <Button
                      kind="ghost"
                      className="app-inbox-read"
                      onClick={() => ignoreFailure(onRead(notification.id))}
                    >
                      {translate('읽음')}
                    </Button>
                  )}
                </li>
              ))}
            </ul>
          )}
        </Popover>
      )}
    </>
  )
}

/**
 * An unread entry shows a dot, a hidden text for screen readers and the label of its kind; a read
 * one shows only the word for read in their place.
 */
function NotificationText({
  notification,
  source,
}: {
  readonly notification: Notification
  readonly source: string
}) {
  useAppLanguage()
  const { type, readAt, versionNumber, publishedAt, title, message } = notification
  // A type without an entry of its own gets the general kind, so `kind` is never undefined.
  const kind = notificationKind(type)
  // A kind's fixed text goes before the message: a publication shows the same sentence each time,
  // while a share request shows the message it came with. The version works likewise: an approval
  // shows its fixed word, and version 3 of a publication shows 'v3'.
  const text = translate(kind.text ?? message)
  return (
    <>
      <span className="app-inbox-meta">
        {readAt ? (
          <span>{translate('읽음::state')}</span>
        ) : (
          <>
            <Dot tone="accent" aria-hidden="true" />
            <span className="ui-visually-hidden">{translate('읽지 않음 · ')}</span>
            <strong>{translate(kind.label)}</strong>
          </>
        )}
        <span className="app-inbox-source" title={source}>
          {source}
        </span>
        <span>{kind.version ? translate(kind.version) : `v${versionNumber}`}</span>
        <span>{formatSeoulDateTime(publishedAt)}</span>
      </span>
      <strong className="app-inbox-title" title={title}>
        {title}
      </strong>
      <span className="app-inbox-text" title={text}>
        {text}
      </span>
    </>
  )
}

/**
 * Null means that the document was shared with the user directly. With names for workspace 1 only,
 * a notification for 1 shows that name and one for 2 the general text for a workspace.
 */
function sourceOf({ targetWorkspaceId }: Notification, names: ReadonlyMap<number, string>): string {
  if (targetWorkspaceId === null) return translate('직접 공유::one')
  return names.get(targetWorkspaceId) ?? translate('워크스페이스 공유')
}

/** The list simply stays as it was. */
function ignoreFailure(action: Promise<unknown>): void {
  // The click handlers don't await the promise, so without this a failed request would end as an
  // unhandled rejection.
  action.catch(() => undefined)
}
