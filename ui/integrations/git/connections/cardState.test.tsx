import { expect, test, vi } from 'vitest'
import { setAppLanguage } from '../../../core/language/languageStore.ts'
import { aConnection } from '../testing.ts'
import { cardActionOf, cardStatusOf, findConnections, formatLastSyncTime } from './cardState.ts'

const byAi = { documentSource: 'AI_CODE', message: '커밋 분석 대기' } as const

test.each([
  [
    aConnection('DONE', { message: '내부 문서 반영 완료 · 신규 1' }),
    /^neutral\|내부 문서 반영 완료\|신규 1\|동기화$/,
  ],
  [
    aConnection('NO_CHANGE', { message: '최신 상태 · 기본 URL 유지 (다른 API도 쓰는 주소)' }),
    /^neutral\|최신 상태\|기본 URL 유지 \(다른 API도 쓰는 주소\)\|동기화$/,
  ],
  [aConnection('DONE', { latestJob: null }), /^neutral\|동기화 대기\|인증과 OpenAPI/],
  [aConnection('RUNNING'), /^running\|내부 문서 반영 중/],
  [aConnection('FAILED', { message: 'why' }), /^error\|확인 필요\|why\|재시도$/],
  [aConnection('AWAITING_AI', byAi), /^waiting\|커밋 분석 대기\|\|커밋 분석하고 문서 수정$/],
  [aConnection('DONE', byAi), /\|최신 커밋 분석$/],
  [
    aConnection('NO_CHANGE', { automated: false, message: '최신 상태' }),
    /^error\|인증 필요\|\|설정$/,
  ],
  [aConnection('RUNNING', { categoryMissing: true }), /^error\|연결 대상 삭제됨.*다시 연결$/],
])('card %# has its tone, label, detail and action', (connection, expected) => {
  const { tone, label, detail } = cardStatusOf(connection)
  expect([tone, label, detail, cardActionOf(connection).label].join('|')).toMatch(expected)
})

test.each([
  ['DONE', '내부 문서 반영 완료 · 신규 1 · 수정 0 · 삭제 0', 'New 1 · Updated 0 · Deleted 0 · '],
  ['NO_CHANGE', '최신 상태', ''],
] as const)(
  'the card of a job that is %s says in English what stays',
  async (status, done, lead) => {
    const message = `${done} · 파일에 더 이상 없어 그대로 둔 API 2: 최신 상태, {0}`
    await setAppLanguage('en')
    const { detail } = cardStatusOf(aConnection(status, { message }))
    await setAppLanguage('ko')
    const kept = 'APIs that stay although the file no longer has them: 2: 최신 상태, {0}'
    expect(detail).toBe(lead + kept)
  },
)

test.each([
  [' BILL', 'all', [1]],
  ['', 'running', [2]],
  ['', 'attention', [3, 4]],
  ['billing', 'attention', []],
] as const)('"%s" under the filter %s finds %j', (search, filter, ids) => {
  const connections = [
    aConnection('DONE', { id: 1, categoryName: 'billing' }),
    aConnection('WAITING', { id: 2 }),
    aConnection('AWAITING_AI', { id: 3 }),
    aConnection('DONE', { id: 4, categoryMissing: true }),
  ]
  expect(findConnections(connections, search, filter).map(({ id }) => id)).toEqual(ids)
})

test('the time of a sync is Seoul time, and the day of one long ago has its year', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-04-01T00:00:00Z') })
  expect(formatLastSyncTime('2026-03-29T16:12:00Z')).toMatch(/^3\. 30\..*01:12$/)
  expect(formatLastSyncTime('2025-03-29T16:12:00Z')).toBe('2025. 03. 30.')
})
