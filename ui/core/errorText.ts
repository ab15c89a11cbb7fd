import { ApiError } from './http/apiError.ts'

/** The failure's own message, or the given text when it carries none. */
export function errorText(failure: unknown, otherwise: string): string {
  if (!(failure instanceof Error) || !failure.message) return otherwise
  // The sign-in page says that, and what lies behind it is read after the next sign-in.
  const isSessionOver = failure instanceof ApiError && failure.code === 'AUTH_REQUIRED'
  return isSessionOver ? otherwise : failure.message
}
