import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { translate } from '../../core/language/translate.ts'

export function formatExpiry(expiresAt: string): string {
  return formatSeoulDateTime(expiresAt, translate('만료 정보 없음'))
}
