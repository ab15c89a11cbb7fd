import { afterEach, describe, expect, it, vi } from 'vitest'
import { setAppLanguage } from '../language/languageStore.ts'
import { accountName } from './accountName.ts'
import {
  fileTimestamp,
  formatMonthDayTime,
  formatSeoulDate,
  formatSeoulDateTime,
  formatSeoulDay,
  type ServerTime,
  seoulDateKey,
  seoulDateParts,
  toEpochMillis,
} from './dates.ts'
import {
  isBodylessMethod,
  methodAllowsBody,
  methodBadgeClass,
  methodColorVar,
} from './httpMethod.ts'
import { matchesSearchTerms } from './searchTerms.ts'
import { shellQuote } from './shellQuote.ts'
import { categoryHasUnseenUpdate } from './unseenUpdates.ts'

describe('dates', () => {
  const beginOn = (day: string) =>
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(`${day}T00:00:00Z`) })

  afterEach(() => {
    vi.useRealTimers()
    return setAppLanguage('ko')
  })

  it.each<[ServerTime, string, string]>([
    ['2024-01-05T00:30:00', '01.05 09:30', 'no zone: UTC'],
    ['2024-01-05T00:30', '01.05 09:30', 'no seconds'],
    ['2024-01-05T00:30:00.123456789', '01.05 09:30', 'nanoseconds'],
    ['2024-01-05T00:30:00Z', '01.05 09:30', 'UTC as written'],
    ['2024-01-05T00:30:00+09:00', '01.05 00:30', 'an offset as written, and midnight is 00'],
    [Date.UTC(2024, 0, 5, 15), '01.06 00:00', 'milliseconds; the next day in Seoul'],
    ['soon', 'soon', 'a text that is no time'],
    [null, '', 'nothing'],
  ])('%s is shown as "%s": %s', (time, shown) => {
    beginOn('2024-01-05')
    expect(formatMonthDayTime(time)).toBe(shown)
  })

  it('follow the interface language in the day, and nothing in keys and file names', () => {
    const time = '2026-03-29T05:20:00'
    expect(formatSeoulDay(time)).toBe('2026. 03. 29.')
    expect(formatSeoulDateTime(time)).toMatch(/^2026\. 03\. 29\. \S+ 02:20$/)
    expect(seoulDateKey('2026-03-28T23:59:59')).toBe('2026-03-29')
    expect(fileTimestamp(time)).toBe('20260329-1420')
    expect(seoulDateParts(time)).toMatchObject({ year: '2026', hour: '14' })
  })

  it('look alike in English, with and without the year', async () => {
    await setAppLanguage('en')
    beginOn('2026-03-29')
    const time = '2026-03-29T05:20:00'
    expect(formatSeoulDateTime(time)).toBe('03/29/2026, 14:20')
    expect(formatMonthDayTime(time)).toBe('03.29 14:20')
  })

  it.each<[ServerTime, string]>([
    ['2025-12-20T05:20:00', '2025. 12. 20.'],
    ['2026-07-20T05:20:00', '07.20 14:20'],
    ['2027-06-20T05:20:00', '06.20 14:20'],
    ['2027-12-20T05:20:00', '2027. 12. 20.'],
    ['soon', 'soon'],
  ])(
    'of a list have their year where it is in doubt at the end of 2026: %s is "%s"',
    (time, shown) => {
      beginOn('2026-12-29')
      expect(formatMonthDayTime(time)).toBe(shown)
    },
  )

  it('that cannot be read give the fallback', () => {
    expect(formatSeoulDate('?', {}, '-')).toBe('-')
    expect(formatMonthDayTime('', '-')).toBe('-')
    expect(fileTimestamp('?')).toBe('latest')
    expect(seoulDateKey('?')).toBe('')
    expect(toEpochMillis(0)).toBe(0)
  })
})

it.each([
  ['get', true, true, 'docs-method-badge-get', 'var(--docs-method-badge-get-text)'],
  [' HEAD ', false, true, 'docs-method-badge-default', 'var(--app-text-strong)'],
  ['Delete', true, false, 'docs-method-badge-delete', 'var(--docs-method-badge-delete-text)'],
])('the method "%s"', (method, allowsBody, isBodyless, badge, colour) => {
  expect(methodAllowsBody(method)).toBe(allowsBody)
  expect(isBodylessMethod(method)).toBe(isBodyless)
  expect(methodBadgeClass(method)).toBe(badge)
  expect(methodColorVar(method)).toBe(colour)
})

it.each([
  ['주문 post', true],
  ['주문 결제', false],
  ['  ', true],
])('a search for "%s"', (search, found) => {
  expect(matchesSearchTerms(search, '주문 생성', null, 'POST /orders')).toBe(found)
})

it.each([
  ['api.owner', '@api.owner'],
  ['anna@team.example', 'anna@team.example'],
])('names the account %s as %s', (username, shown) => {
  expect(accountName(username)).toBe(shown)
})

it.each([
  ["it's $HOME", `'it'\\''s $HOME'`],
  ['/etc/host\t;\u0003touch x\r\n#', "'/etc/host ; touch x\n#'"],
  ["\\\\'a\\'b\\", String.raw`'\\'\''a'\\\''b'\\''`],
])('quotes %j for the shell', (text, quoted) => {
  expect(shellQuote(text)).toBe(quoted)
})

it('finds an unseen update at any depth', () => {
  const leaf = { documents: [{ hasUnseenUpdate: true }], children: [] }
  const middle = { documents: [{ hasUnseenUpdate: false }], children: [leaf] }
  expect(categoryHasUnseenUpdate({ documents: [], children: [middle] })).toBe(true)
  expect(categoryHasUnseenUpdate({ documents: middle.documents, children: [] })).toBe(false)
})
