import { isObject, listOf, member, textOf, type Value } from '../values.ts'

interface Credential {
  readonly place: 'header' | 'query'
  readonly name: string
  /** A placeholder, never a real value. */
  readonly value: string
}

/** What a way of signing in adds to a request. */
export function credentialOf(auth: Value): Credential | undefined {
  const type = textOf(auth.type)
  if (type === '' || type === 'noauth') return undefined
  if (type === 'apikey') {
    const place = setting(auth.apikey, 'in') === 'query' ? 'query' : 'header'
    return { place, name: setting(auth.apikey, 'key') || 'X-API-Key', value: '{apiKey}' }
  }
  const value = type === 'basic' ? 'Basic {credentials}' : 'Bearer {token}'
  return { place: 'header', name: 'Authorization', value }
}

/** Settings are a list of pairs, or in older files an object. */
function setting(settings: unknown, name: string): string {
  const pair = listOf(settings)
    .filter(isObject)
    .find((row) => row.key === name)
  return textOf(pair ? pair.value : member(settings, name))
}
