/** The failure's own message, or the given text when it carries none. */
export function errorText(failure: unknown, otherwise: string): string {
  return failure instanceof Error && failure.message ? failure.message : otherwise
}
