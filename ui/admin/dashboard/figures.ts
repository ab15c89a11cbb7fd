/*
 * Turns the dashboard summary and the outgoing shares into labelled figures. A header metric
 * carries no number, only the name of a summary field and a menu to go to, so the number is looked
 * up by whoever draws it. Outgoing and received metrics carry their value already. While their
 * source is null the value stays undefined and the tone stays default.
 */
import type { DashboardSummary } from '../../../contract/api/dashboard.ts'
import type { DirectShare } from '../../../contract/api/shares.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { deliveryTargetKey } from './deliveries.ts'

/** The figures above and beside the dashboard; their texts are Korean source texts. */

export type DashboardTone = 'default' | 'alert' | 'success'

/**
 * Takes the summary keys that end in Count, so a metric or card that names another key does not
 * compile.
 */
export type SummaryCount = Extract<keyof DashboardSummary, `${string}Count`>

export interface DashboardHeaderMetric {
  readonly label: string
  readonly note: string
  readonly count: SummaryCount
  readonly destination: AppMenuId
}

export interface DashboardStatusMetric {
  readonly label: string
  /** Undefined while it is not known. */
  readonly value: number | undefined
  readonly tone: DashboardTone
}

const TO_REVIEW: DashboardHeaderMetric = {
  label: '검토 대기',
  note: '승인을 기다리는 변경이에요',
  count: 'pendingReviewCount',
  destination: 'review-center',
}

const TO_PUBLISH: DashboardHeaderMetric = {
  label: '외부 반영 필요',
  note: '최신 변경을 전달해 주세요',
  count: 'publishReadyDocumentCount',
  destination: 'docs',
}

export function headerMetricsOf({ scope }: Workspace): readonly DashboardHeaderMetric[] {
  const updates = {
    label: '수신 갱신',
    count: 'receivedUpdateCount',
    destination: 'received-shared',
  } as const
  return scope === 'PERSONAL'
    ? [TO_PUBLISH, { ...updates, note: '새로 받은 버전을 확인해 주세요' }]
    : [TO_REVIEW, TO_PUBLISH, { ...updates, note: '새 버전이 도착했어요' }]
}

export function outgoingMetrics(
  summary: DashboardSummary | null,
  shares: readonly DirectShare[] | null,
): DashboardStatusMetric[] {
  // Shares with the same delivery key count once: keys a, a and b give 2. Null shares give
  // undefined, an empty list gives 0.
  const recipients = shares ? new Set(shares.map(deliveryTargetKey)).size : undefined
  return [
    { label: '공유 대상', value: recipients, tone: 'default' },
    waiting('수락 대기', shares?.filter(({ shareStatus }) => shareStatus === 'PENDING').length),
    { label: '공개 링크::many', value: summary?.activePublicLinkCount, tone: 'default' },
  ]
}

export function receivedMetrics(summary: DashboardSummary | null): DashboardStatusMetric[] {
  return [
    { label: '받은 문서', value: summary?.receivedDocumentCount, tone: 'default' },
    waiting('갱신 확인', summary?.receivedUpdateCount),
    waiting('수락 대기', summary?.pendingReceivedShareRequestCount),
  ]
}

/**
 * Undefined is default, 0 is success and 1 or more is alert, so an unknown count does not pass for
 * a settled one.
 */
function waiting(label: string, value: number | undefined): DashboardStatusMetric {
  if (value === undefined) return { label, value, tone: 'default' }
  return { label, value, tone: value > 0 ? 'alert' : 'success' }
}
