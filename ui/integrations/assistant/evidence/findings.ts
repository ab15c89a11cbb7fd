import { translate } from '../../../core/language/translate.ts'
import { maskSecretsForAi } from './mask.ts'
import { trimToBudget } from './trim.ts'

export interface InvestigationSource {
  readonly name: string
  readonly status: 'available' | 'unavailable'
  readonly truncated: boolean
  readonly data: unknown
  readonly limitation?: string
}

/** A source as it was read. */
export interface Finding<Answer = unknown> {
  readonly name: string
  /** Null when it could not be read. */
  readonly answer: Answer | null
}

const MOST_ITEMS = 100
const SOURCE_BUDGET = 7000
const LIMITATIONS: Readonly<Record<string, string>> = {
  gitAutomation: '현재 브랜치와 연결별 최근 작업입니다. 과거 전체 동기화 이력은 아닙니다.',
  members: '현재 멤버와 권한입니다. 과거 권한 변경 담당자·시각 기록은 포함하지 않습니다.',
}
const UNREADABLE =
  '현재 권한 또는 연결 상태로 이 자료를 조회하지 못했습니다. 기록이 없다는 뜻은 아닙니다.'

export async function find<Answer>(name: string, read: Promise<Answer>): Promise<Finding<Answer>> {
  return { name, answer: await read.catch(() => null) }
}

/** As the tool gets it: masked, and only then cut to size. */
export function toSource(
  { name, answer }: Finding,
  { mostItems = MOST_ITEMS, limitation = LIMITATIONS[name] } = {},
): InvestigationSource {
  if (answer === null) {
    return {
      name,
      status: 'unavailable',
      truncated: false,
      data: null,
      limitation: translate(LIMITATIONS[name] ?? UNREADABLE),
    }
  }
  const isLong = Array.isArray(answer) && answer.length > mostItems
  const masked = maskSecretsForAi(isLong ? answer.slice(0, mostItems) : answer)
  const { data, truncated } = trimToBudget(masked, SOURCE_BUDGET)
  return {
    name,
    status: 'available',
    truncated: truncated || isLong,
    data,
    ...(limitation && { limitation: translate(limitation) }),
  }
}
