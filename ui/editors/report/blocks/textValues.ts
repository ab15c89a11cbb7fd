import { formatSeoulDateTime, type ServerTime } from '../../../core/display/dates.ts'
import { translate } from '../../../core/language/translate.ts'

export const ELLIPSIS = '…'

/** Counts characters, not code units: half an emoji cannot be drawn. */
export function truncateText(text: string, length: number): string {
  if (text.length <= length) return text
  const characters = Array.from(text.slice(0, 2 * length + 1))
  return characters.length <= length ? text : characters.slice(0, length - 1).join('') + ELLIPSIS
}

export function displayValue(value: string | null, fallback = '-'): string {
  return value?.trim() || fallback
}

export function requiredLabel(isRequired: boolean): string {
  return translate(isRequired ? '필수' : '선택')
}

/** The name of a field in a tree of them. */
export function indentedName(name: string, depth: number): string {
  return depth > 0 ? `${'  '.repeat(depth)}↳ ${name}` : name
}

export function reportCategoryPathText(path: readonly string[]): string {
  return path.length > 0 ? path.join(' > ') : translate('미분류')
}

export function formatReportDateTime(time: ServerTime): string {
  return formatSeoulDateTime(time) || '-'
}
