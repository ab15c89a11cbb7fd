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
