type QueryValue = string | number | readonly string[] | null | undefined

/** "?…" with the parameters in the order given. What is missing is left out, a list is repeated. */
export function queryOf(parameters: Readonly<Record<string, QueryValue>>): string {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(parameters)) {
    for (const each of [value ?? []].flat()) query.append(name, String(each))
  }
  return query.size > 0 ? `?${query}` : ''
}
