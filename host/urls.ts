import { RESERVED_SECTIONS } from '../contract/constants.ts'

const MAX_URL_LENGTH = 16384
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what is refused
const CONTROL_CHARACTER = /[\u0000-\u001f\u007f]/

/** Reads a URL that came from a page, a link or the configuration; null when it is no plain web address. */
export function parseWebUrl(value: unknown, { allowHttp = false } = {}): URL | null {
  if (typeof value !== 'string' || value.length > MAX_URL_LENGTH) return null
  if (CONTROL_CHARACTER.test(value) || !URL.canParse(value)) return null
  const url = new URL(value)
  if (url.username || url.password) return null
  return url.protocol === 'https:' || (allowHttp && url.protocol === 'http:') ? url : null
}

/** Whether the URL is a page of the application, not another section of the same origin. */
export function isAppPage(value: unknown, origin: string): boolean {
  const url = parseWebUrl(value, { allowHttp: true })
  if (url?.origin !== origin) return false
  return !RESERVED_SECTIONS.some(
    (section) => url.pathname === section || url.pathname.startsWith(`${section}/`),
  )
}
