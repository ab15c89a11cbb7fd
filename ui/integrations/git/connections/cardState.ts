import type { GitSyncConnection, GitSyncJobStatus } from '../../../../contract/api/git.ts'
import { formatNearTime } from '../../../core/display/dates.ts'
import { translate } from '../../../core/language/translate.ts'
import { AI_PROVIDER_NAMES } from '../../agent/toolStatus.ts'
import { hasRunningJob, isGitConnectionCategoryMissing, isWorking } from '../connectionFacts.ts'

export type GitConnectionStatusFilter = 'all' | 'running' | 'attention'

export interface CardStatus {
  readonly label: string
  /** Empty where the label says it all. */
  readonly detail: string
  readonly tone: 'error' | 'running' | 'waiting' | 'neutral'
}

export interface CardAction {
  readonly kind: 'reconnect' | 'sync' | 'set-up'
  readonly label: string
}

const GIT_SYNC_JOB_STATUS_LABELS: Readonly<Record<GitSyncJobStatus, string>> = {
  WAITING: '동기화 대기',
  RUNNING: '내부 문서 반영 중',
  DONE: '내부 문서 반영 완료',
  NO_CHANGE: '최신 상태',
  AWAITING_AI: '커밋 분석 대기',
  FAILED: '확인 필요',
  SUPERSEDED: '이전 Push 건너뜀',
  CANCELED: '연결 해제',
}

export function cardStatusOf(connection: GitSyncConnection): CardStatus {
  if (isGitConnectionCategoryMissing(connection)) {
    return {
      label: translate('연결 대상 삭제됨'),
      detail: translate('자동 동기화가 중지되었습니다. 문서 카테고리를 다시 연결해 주세요.'),
      tone: 'error',
    }
  }
  const { automated, latestJob } = connection
  const status = translate(GIT_SYNC_JOB_STATUS_LABELS[latestJob?.status ?? 'WAITING'])
  const label = automated ? status : translate('인증 필요')
  const message = translateMessage(latestJob?.message || '인증과 OpenAPI 경로를 연결해 주세요.')
  const lead = `${label} · `
  const rest = message.startsWith(lead) ? message.slice(lead.length) : message
  return { label, detail: message === status ? '' : rest, tone: toneOf(connection) }
}

/** Behind what a job has done it may name documents that stay. */
function translateMessage(message: string): string {
  const [, done, count = '', titles = ''] =
    /^(.*?) · 파일에 더 이상 없어 그대로 둔 API (\d+): (.*)$/s.exec(message) ?? []
  if (done === undefined) return translate(message)
  const values = { 0: translate(done), 1: count, 2: titles }
  return translate('{0} · 파일에 더 이상 없어 그대로 둔 API {1}: {2}', values)
}

function toneOf(connection: GitSyncConnection): CardStatus['tone'] {
  const status = connection.latestJob?.status
  if (status === 'FAILED' || !connection.automated) return 'error'
  if (hasRunningJob(connection)) return 'running'
  return status === 'AWAITING_AI' ? 'waiting' : 'neutral'
}

export function cardActionOf(connection: GitSyncConnection): CardAction {
  const status = connection.latestJob?.status
  if (isGitConnectionCategoryMissing(connection)) {
    return { kind: 'reconnect', label: translate('카테고리 다시 연결') }
  }
  // Whatever its source, it can't sync before it is authorised again.
  if (!connection.automated) return { kind: 'set-up', label: translate('설정::action') }
  if (connection.documentSource === 'AI_CODE') {
    const label = status === 'AWAITING_AI' ? '커밋 분석하고 문서 수정' : '최신 커밋 분석'
    return { kind: 'sync', label: translate(label) }
  }
  return { kind: 'sync', label: translate(status === 'FAILED' ? '재시도' : '동기화') }
}

/** The file or the folder that the documents come from. */
export function describeSource(connection: GitSyncConnection): { text: string; tooltip: string } {
  const { openapiPath, sourcePath, apiPathPrefix, aiProvider } = connection
  if (connection.documentSource !== 'AI_CODE') {
    return {
      text: openapiPath ?? translate('경로 설정 필요'),
      tooltip: translate('OpenAPI 경로: {0}', { 0: openapiPath ?? translate('설정 필요') }),
    }
  }
  const scope = apiPathPrefix && `${apiPathPrefix}/`
  const tool = AI_PROVIDER_NAMES[aiProvider ?? 'codex']
  return {
    text: ['AI', tool, sourcePath, scope].filter(Boolean).join(' · '),
    tooltip: translate('AI 분석 폴더: {0} · API 경로: {1}', {
      0: sourcePath ?? '',
      1: scope || translate('전체'),
    }),
  }
}

const DAY_AND_TIME = {
  month: 'numeric',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
} as const

export function formatLastSyncTime(time: string | null | undefined): string {
  if (!time) return translate('아직 동기화되지 않음')
  return formatNearTime(time, DAY_AND_TIME)
}

export function findConnections(
  connections: readonly GitSyncConnection[],
  search: string,
  filter: GitConnectionStatusFilter,
): GitSyncConnection[] {
  const wanted = search.trim().toLowerCase()
  return connections
    .filter(FILTERS[filter])
    .filter((one) =>
      [
        one.repositoryPath,
        one.branchName,
        one.openapiPath,
        one.sourcePath,
        one.apiPathPrefix,
        one.categoryName,
      ].some((text) => text?.toLowerCase().includes(wanted)),
    )
}

const FILTERS: Record<GitConnectionStatusFilter, (connection: GitSyncConnection) => boolean> = {
  all: () => true,
  running: hasRunningJob,
  attention: (connection) =>
    !isWorking(connection) || connection.latestJob?.status === 'AWAITING_AI',
}
