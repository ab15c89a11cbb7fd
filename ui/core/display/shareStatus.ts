import type { Time } from '../../../contract/api/common.ts'
import type { DirectShare, ShareStatus } from '../../../contract/api/shares.ts'
import { translate } from '../language/translate.ts'
import { type ServerTime, toEpochMillis } from './dates.ts'

export type ShareStatusTone = 'normal' | 'attention' | 'closed'

export function shareStatusLabel(status: ShareStatus): string {
  switch (status) {
    case 'PENDING':
      return translate('수락 대기')
    case 'DECLINED':
      return translate('거절됨')
    case 'ACCEPTED':
      return translate('수락됨')
    default:
      return translate('혼합 상태')
  }
}

export function shareStatusTone(status: ShareStatus): ShareStatusTone {
  if (status === 'PENDING') return 'attention'
  return status === 'DECLINED' ? 'closed' : 'normal'
}

/** A time that is missing or cannot be read is the oldest of all. */
export function shareTimeMillis(time: ServerTime): number {
  return toEpochMillis(time) ?? 0
}

/** When the version that a share shows reached its recipient: a later one comes with its publication. */
export function deliveryTime({
  sharedAt,
  publishedAt,
}: Pick<DirectShare, 'sharedAt' | 'publishedAt'>): Time {
  return shareTimeMillis(publishedAt) > shareTimeMillis(sharedAt) ? publishedAt : sharedAt
}
