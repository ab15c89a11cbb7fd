import type { NotificationType } from '../../../contract/api/notifications.ts'
import { translate } from '../../core/language/translate.ts'

/** The label in a notification of the operating system. */
export function announcementLabel(type: NotificationType): string {
  switch (type) {
    case 'DOCUMENT_APPROVED':
      return translate('문서 승인')
    case 'PENDING_SHARE_REQUESTED':
      return translate('공유 요청')
    case 'PUBLISHED_DOCUMENT_UPDATED':
      return translate('새 문서 배포')
  }
}
