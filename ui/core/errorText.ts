import { refusalOf } from './http/refusalOf.ts'

/** The failure's own message, or the given text when it carries none. */
export function errorText(failure: unknown, otherwise: string): string {
  if (!(failure instanceof Error) || !failure.message) return otherwise
  // The sign-in page says that a session is over, and what lies behind it is read after the next sign-in.
  return (
    refusalOf<'GET /api/auth/me', string>(failure, { AUTH_REQUIRED: otherwise }) ?? failure.message
  )
}
