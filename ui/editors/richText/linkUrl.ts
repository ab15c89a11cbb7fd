import { safeLinkUrl } from '../../../contract/guide/safeLinkUrl.ts'

/** The address that is stored for what somebody typed. */
export function normalizeLinkUrl(typed: string): string {
  const text = typed.trim()
  if (!text || safeLinkUrl(text)) return text
  const isEmailAddress = text.includes('@') && !/[\s/]/.test(text)
  return isEmailAddress ? `mailto:${text}` : `https://${text.replace(/^\/+/, '')}`
}

/** Whether a normalised address leads anywhere. */
export function isValidLinkUrl(url: string): boolean {
  // Chromium takes a blank in the host name.
  if (/^https?:\/\//i.test(url)) return URL.canParse(url) && !/^[^/]*\/\/[^/?#]*\s/.test(url)
  if (/^mailto:/i.test(url)) return url.includes('@')
  return /^tel:\s*\S/i.test(url)
}

/** Whether a typed word is surely meant as a link. "README.md" is a host name, too. */
export function isWrittenAsLink(word: string): boolean {
  return safeLinkUrl(word) !== '' || /^(?:www\.|[^\s/:@]+@[^\s/:@]+$)/i.test(word)
}

/** As it follows an address without a blank. A name such as "API문서" may end one. */
const PARTICLES =
  /[^가-힣](?:은|는|이|가|을|를|의|와|과|도|만|나|며|고|로|으로|에|에서|에게|까지|부터|처럼|하고|라는|라고|입니다)+$/

/** Whether a word becomes a link by itself: "https://a.example을" leads nowhere. */
export function becomesLink(word: string): boolean {
  return isWrittenAsLink(word) && !PARTICLES.test(word)
}

/**
 * Whether the text of a link is its address, or the beginning of it: "www.a.example/lo…". Both are read as a
 * browser does, which writes "/가이드" as "/%EA%B0%80%EC%9D%B4%EB%93%9C" and ends each host with a slash.
 */
export function showsUrl(text: string, url: string): boolean {
  // Other programs may find another host in it than browsers do.
  if (/[\\\s]/.test(url)) return false
  const [protocol = ''] = /^\w+:\/*/.exec(url) ?? []
  const shown = URL.parse((safeLinkUrl(text) || protocol + text).replace(/….*/, ''))
  const whole = URL.parse(url)
  if (!shown || !whole?.href.startsWith(shown.href)) return false
  return whole.host !== '' || whole.pathname === shown.pathname
}
