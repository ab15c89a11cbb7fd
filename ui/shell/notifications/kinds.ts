import type { Notification, NotificationType } from '../../../contract/api/notifications.ts'
import { translate } from '../../core/language/translate.ts'
import type { RecentWorkRestore } from '../../core/screens/recentWork.ts'
import type { DocumentLink } from '../places/usePlaces.ts'

/** All texts are source texts. */
interface NotificationKind {
  readonly label: string
  /** The label in the system's notifications, which have nothing else around them. */
  readonly systemLabel: string
  /** In the inbox, in place of the notification's own message. */
  readonly text?: string
  /** In the inbox, in place of the version's number. */
  readonly version?: string
  /** Leads to what it is about; false when the user stays. */
  readonly open: (notification: Notification, destinations: Destinations) => Promise<boolean>
}

/** Both ask before anything goes, and are false when the user stays. */
export interface Destinations {
  readonly openDocument: (document: DocumentLink) => Promise<boolean>
  readonly openReceived: (restore: RecentWorkRestore) => Promise<boolean>
}

const KINDS: Readonly<Record<NotificationType, NotificationKind>> = {
  DOCUMENT_APPROVED: {
    label: '문서 승인',
    systemLabel: '문서 승인',
    version: '공식 문서',
    open: ({ sourceDocumentId: id, title }, { openDocument }) =>
      openDocument({ id, title: title || translate('알림 문서') }),
  },
  PENDING_SHARE_REQUESTED: {
    label: '공유 요청',
    systemLabel: '공유 요청',
    open: ({ sourceDocumentId }, { openReceived }) =>
      openReceived({ shareRequestDocumentId: sourceDocumentId }),
  },
  PUBLISHED_DOCUMENT_UPDATED: {
    label: '새 배포',
    systemLabel: '새 문서 배포',
    text: '최신 배포가 올라왔습니다. 받은 문서함에서 바로 확인할 수 있습니다.',
    open: ({ publishedDocumentId }, { openReceived }) => openReceived({ publishedDocumentId }),
  },
}

/** What a newer backend may send says only what stands in it, and leads nowhere. */
const UNKNOWN: NotificationKind = {
  label: '알림::one',
  systemLabel: '알림::one',
  open: async () => true,
}

export function notificationKind(type: string): NotificationKind {
  const kinds: Readonly<Partial<Record<string, NotificationKind>>> = KINDS
  return kinds[type] ?? UNKNOWN
}
