import { withRemark } from '../../contract/merge/deprecation.ts'
import type { Value } from './values.ts'

// What nothing else on a page would show stands at the beginning of a description that doesn't say it.

export function withDeprecation({ deprecated }: Value, description: string, title = ''): string {
  if (deprecated !== true || /deprecat/i.test(`${title} ${description}`)) return description
  return withRemark('Deprecated.', description)
}

/** Beside the body of a success, documents always say 200. */
export function withSuccessCode(description: string, code = '200'): string {
  if (/200|XX/.test(code) || new RegExp(`\\b${code}\\b`).test(description)) return description
  return withRemark(`HTTP ${code}.`, description)
}

/** What a description says beside the code and other ways to sign in. That something is deprecated, the file says itself. */
export function withoutRemarks(description: string): string {
  return description
    .replace(/^(Deprecated\.\s*)?HTTP \d{3}\.\s*/, '$1')
    .replace(/(^|\n\n)Or .*\}(\nOr .*\})*$/, '')
}
