import type { Value } from '../values.ts'

/** A description that says what else nothing would show. */
export function withDeprecation({ deprecated }: Value, description: string, title = ''): string {
  if (deprecated !== true || /deprecat/i.test(`${title} ${description}`)) return description
  const isLong = description.includes('\n')
  return `Deprecated.${isLong ? '\n\n' : ' '}${description}`.trim()
}
