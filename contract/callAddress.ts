import type { CallName, Sent } from './calls.ts'

/** The path of a call with its query. What is missing there is left out, a list is repeated. */
export function addressOf<Name extends CallName>(name: Name, sent: Sent<Name>): string {
  const parts = new Map(Object.entries(sent))
  const path = name
    .slice(name.indexOf('/'))
    .replace(/:(\w+)/g, (_, part) => encodeURIComponent(String(parts.get(part))))
  const query = new URLSearchParams()
  for (const [member, value] of Object.entries(parts.get('query') ?? {})) {
    for (const each of [value ?? []].flat()) query.append(member, String(each))
  }
  return query.size > 0 ? `${path}?${query}` : path
}
