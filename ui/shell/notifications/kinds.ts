import type { NotificationType } from '../../../contract/api/notifications.ts'

/** All texts are source texts. */
interface NotificationKind {
  readonly label: string
  /** The label in the system's notifications, which have nothing else around them. */
  readonly systemLabel: string
  /** In the inbox, in place of the notification's own message. */
  readonly text?: string
  /** In the inbox, in place of the version's number. */
  readonly version?: string
}

const KINDS: Readonly<Record<NotificationType, NotificationKind>> = {
  DOCUMENT_APPROVED: { label: '문서 승인', systemLabel: '문서 승인', version: '공식 문서' },
  PENDING_SHARE_REQUESTED: { label: '공유 요청', systemLabel: '공유 요청' },
  PUBLISHED_DOCUMENT_UPDATED: {
    label: '새 배포',
    systemLabel: '새 문서 배포',
    text: '최신 배포가 올라왔습니다. 받은 문서함에서 바로 확인할 수 있습니다.',
  },
}

/** A newer backend may send what this application doesn't know: that says only what stands in it. */
const UNKNOWN: NotificationKind = { label: '알림::one', systemLabel: '알림::one' }

export function notificationKind(type: string): NotificationKind {
  const kinds: Readonly<Partial<Record<string, NotificationKind>>> = KINDS
  return kinds[type] ?? UNKNOWN
}
