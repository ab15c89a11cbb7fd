/*
 * Draws one banner per toast, in the order given, and keeps no state: dismissing and selecting go
 * to the owner, who must take the toast out of the list for it to disappear. Each banner also asks
 * the user to check the system's notification settings.
 */
import { Bell } from 'lucide-react'
import { Toast } from '../../core/components/Toast.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { NotificationToastItem } from './useDesktopNotifications.ts'
import './NotificationToastStack.css'

interface NotificationToastStackProps {
  /** Newest first. */
  readonly toasts: readonly NotificationToastItem[]
  /**
   * Gets the toast's own key, which is also its React key, and not the id of the notification.
   */
  readonly onDismiss: (key: string) => void
  /**
   * Gets the whole toast, with its notification and extra count.
   */
  readonly onSelect: (toast: NotificationToastItem) => void
}

/** Banners for news that the operating system did not show. */
export function NotificationToastStack({
  toasts,
  onDismiss,
  onSelect,
}: NotificationToastStackProps) {
  useAppLanguage()
  // Leaves out the labelled region altogether, so that assistive technology finds no empty one.
  if (toasts.length === 0) return null
  return (
    <aside className="app-notification-toasts" aria-label={translate('새 알림 배너')}>
      {toasts.map((toast) => {
        // The title is shown as it stands, while the message is a source text and goes through
        // `translate`. An `extraCount` of 2 adds a line about two more notifications; 0 adds none.
        const { title, message } = toast.notification
        return (
          <Toast
            key={toast.key}
            icon={Bell}
            eyebrow={`${translate('시스템 알림 확인 필요')} ${translate('지금')}`}
            title={title}
            actionText={translate('내용 확인')}
            openLabel={translate('알림 열기: {0}', { 0: title })}
            closeLabel={translate('알림 닫기: {0}', { 0: title })}
            onOpen={() => onSelect(toast)}
            onDismiss={() => onDismiss(toast.key)}
          >
            <span className="app-notification-toast-text">{translate(message)}</span>
            <span className="app-notification-toast-hint">
              {translate(
                '시스템 알림을 표시하지 못했습니다. 시스템 설정에서 Quorvane의 알림 허용을 확인해 주세요.',
              )}
            </span>
            {toast.extraCount > 0 && (
              <span>{translate('외 {0}건의 새 알림', { 0: toast.extraCount })}</span>
            )}
          </Toast>
        )
      })}
    </aside>
  )
}
