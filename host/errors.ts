/** What a failure says to the user. Network failures hide the real reason in their cause. */
export function failureMessage(error: unknown, fallback: string): string {
  if (!(error instanceof Error)) return fallback
  // A host with several addresses fails once for each of them.
  const [firstOfSeveral] = error instanceof AggregateError ? error.errors : []
  const reason = error.cause ?? firstOfSeveral
  return failureMessage(reason, error.message || fallback)
}
