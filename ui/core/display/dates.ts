import { getAppLocale } from '../language/languageStore.ts'

/** Every date is shown in this zone, whatever the zone of the computer. */
export const DISPLAY_TIME_ZONE = 'Asia/Seoul'

/** A date, milliseconds since 1970, or a text as the server writes it. */
export type ServerTime = Date | number | string | null | undefined

export interface SeoulDateParts {
  readonly year: string
  readonly month: string
  readonly day: string
  /** 00 to 23. */
  readonly hour: string
  readonly minute: string
}

export function parseServerDate(time: ServerTime): Date | null {
  if (time === null || time === undefined || time === '') return null
  const date = new Date(typeof time === 'string' ? normalizeServerTimeText(time) : time)
  return Number.isNaN(date.getTime()) ? null : date
}

export function toEpochMillis(time: ServerTime): number | null {
  return parseServerDate(time)?.getTime() ?? null
}

/** The server leaves the zone out of UTC times. */
function normalizeServerTimeText(text: string): string {
  const hasNoZone = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}(:\d{2}(\.\d{1,9})?)?$/.test(text)
  return hasNoZone ? `${text}Z` : text
}

export function seoulDateParts(time: ServerTime): SeoulDateParts | null {
  const date = parseServerDate(time)
  if (!date) return null
  const parts = formatter('en-CA', PARTS).formatToParts(date)
  const read = (type: Intl.DateTimeFormatPartTypes) =>
    parts.find((part) => part.type === type)?.value ?? ''
  return {
    year: read('year').padStart(4, '0'),
    month: read('month'),
    day: read('day'),
    hour: read('hour'),
    minute: read('minute'),
  }
}

/** In the language of the interface. A time that cannot be read gives the fallback, else its text. */
export function formatSeoulDate(
  time: ServerTime,
  options: Intl.DateTimeFormatOptions,
  fallback?: string,
): string {
  const date = parseServerDate(time)
  if (date) return formatter(getAppLocale(), options).format(date)
  return fallback ?? (typeof time === 'string' ? time : '')
}

export function formatSeoulDay(time: ServerTime, fallback?: string): string {
  return formatSeoulDate(time, DAY, fallback)
}

export function formatSeoulDateTime(time: ServerTime, fallback?: string): string {
  return formatSeoulDate(time, { ...DAY, ...MINUTE }, fallback)
}

const HALF_A_YEAR_MS = 183 * 24 * 60 * 60 * 1000

/** Without its year a time this far away would be taken for the nearest day of that name. */
function needsYear(time: ServerTime): boolean {
  const now = Date.now()
  return Math.abs((toEpochMillis(time) ?? now) - now) > HALF_A_YEAR_MS
}

/** For lists without room for the year: only where it is needed they have it, in place of the hour. */
export function formatNearTime(
  time: ServerTime,
  options: Intl.DateTimeFormatOptions,
  fallback?: string,
): string {
  return formatSeoulDate(time, needsYear(time) ? DAY : options, fallback)
}

/** "2026-03-29"; empty for a time that cannot be read. */
export function seoulDateKey(time: ServerTime): string {
  const parts = seoulDateParts(time)
  return parts ? `${parts.year}-${parts.month}-${parts.day}` : ''
}

export function todayDateKey(time: ServerTime = Date.now()): string {
  return seoulDateKey(time)
}

/** "03.29 14:20", and "2025. 12. 20." where the year is needed. */
export function formatMonthDayTime(time: ServerTime, fallback?: string): string {
  const parts = seoulDateParts(time)
  if (!parts || needsYear(time)) return formatSeoulDay(time, fallback)
  return `${parts.month}.${parts.day} ${parts.hour}:${parts.minute}`
}

/** "20260329-1420", for names of exported files. */
export function fileTimestamp(time: ServerTime, fallback = 'latest'): string {
  const parts = seoulDateParts(time)
  if (!parts) return fallback
  return `${parts.year}${parts.month}${parts.day}-${parts.hour}${parts.minute}`
}

const DAY = { year: 'numeric', month: '2-digit', day: '2-digit' } as const
const MINUTE = { hour: '2-digit', minute: '2-digit' } as const
const PARTS = { ...DAY, ...MINUTE, hourCycle: 'h23' } as const

/** Making a formatter costs far more than using it, and lists show hundreds of dates. */
const formatters = new Map<string, Intl.DateTimeFormat>()

function formatter(locale: string, options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = locale + JSON.stringify(options)
  let known = formatters.get(key)
  if (!known) {
    known = new Intl.DateTimeFormat(locale, {
      // As lists and reviews tell them in either language.
      hourCycle: locale === 'en-US' ? 'h23' : undefined,
      ...options,
      timeZone: DISPLAY_TIME_ZONE,
    })
    formatters.set(key, known)
  }
  return known
}
