import type { ShareStatus } from '../../../contract/api/shares.ts'
import { Badge, type BadgeTone } from '../../core/components/Badge.tsx'
import { type ShareStatusTone, shareStatusTone } from '../../core/display/shareStatus.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { LINK_STATE_TONES, type PublicLinkState } from './publicLinks.ts'
import type { ShareStatusBreakdown } from './shareIndex.ts'

const BADGE_TONES: Record<ShareStatusTone, BadgeTone> = {
  normal: 'success',
  attention: 'warning',
  closed: 'neutral',
}

const LINK_STATE_LABELS: Record<PublicLinkState, string> = {
  deleted: '삭제됨',
  expired: '만료됨',
  expiring: '만료 임박',
  usable: '사용 가능',
}

interface ShareStatusPillProps {
  readonly tone: ShareStatusTone
  readonly text: string
}

export function ShareStatusPill({ tone, text }: ShareStatusPillProps) {
  return <Badge tone={BADGE_TONES[tone]}>{text}</Badge>
}

export function LinkStatePill({ state }: { readonly state: PublicLinkState }) {
  useAppLanguage()
  return (
    <ShareStatusPill tone={LINK_STATE_TONES[state]} text={translate(LINK_STATE_LABELS[state])} />
  )
}

interface BreakdownPillsProps {
  readonly breakdown: ShareStatusBreakdown
  /** Outside a row there is room for the longer wording. */
  readonly isRoomy?: boolean
}

export function BreakdownPills({ breakdown, isRoomy }: BreakdownPillsProps) {
  useAppLanguage()
  const pill = (status: ShareStatus, text: string) =>
    breakdown[status] > 0 && (
      <ShareStatusPill
        tone={shareStatusTone(status)}
        text={translate(text, { 0: breakdown[status] })}
      />
    )
  return (
    <span className="share-pills">
      {pill('PENDING', isRoomy ? '수락 대기 {0}' : '대기 {0}')}
      {pill('ACCEPTED', '수락 {0}')}
      {pill('DECLINED', '거절 {0}')}
    </span>
  )
}
