import type { CallName, RefusalOf } from '../../../contract/calls.ts'
import { ApiError } from './apiError.ts'

/**
 * What a screen has for the refusal of a call, from a record that lacks none of them. Null for every other
 * failure: that is a sentence to show.
 */
export function refusalOf<Name extends CallName, Meaning>(
  failure: unknown,
  meanings: Readonly<Record<RefusalOf<Name>, Meaning>>,
): Meaning | null {
  const code = failure instanceof ApiError ? failure.code : null
  return Object.entries<Meaning>(meanings).find(([refusal]) => refusal === code)?.[1] ?? null
}
