import { getAppBaseUrl } from './baseUrls.ts'

const MAX_SLUG_LENGTH = 64

/** What the address of a public link is made of; only the token is needed to open it. */
export interface PublicShareAddress {
  readonly token: string
  /** Names from the root. */
  readonly categoryPath?: readonly string[] | null
  readonly leadDocumentTitle?: string | null
  readonly label?: string | null
  readonly customDomain?: string | null
}

/** The address at which a partner or visitor opens a public link. */
export function buildPublicShareUrl(link: PublicShareAddress | string): string {
  const { token, customDomain, ...names } = typeof link === 'string' ? { token: link } : link
  const slug = slugifyShareText(shareName(names))
  const path = slug ? `/public/${slug}/${token}` : `/public/${token}`
  if (typeof window === 'undefined') return path
  if (customDomain) return `https://${customDomain}${path}`
  return `${getAppBaseUrl()}${shareBasePath(window.location.pathname)}${path}`
}

function slugifyShareText(text: string): string {
  const slug = text
    .normalize('NFKC')
    .trim()
    .toLowerCase()
    .replace(/['"`]/g, '')
    .replace(/[^\p{L}\p{N}]+/gu, '-')
    .replace(/^-|-$/g, '')
  return Array.from(slug).slice(0, MAX_SLUG_LENGTH).join('')
}

/** The path under which the application lives, seen from the page on `path`. */
function shareBasePath(path: string): string {
  return path
    .replace(/\/index\.html$/i, '/')
    .replace(/\/(demo|public|invite)(\/.*)?$/i, '')
    .replace(/\/+$/, '')
}

function shareName(names: Omit<PublicShareAddress, 'token' | 'customDomain'>): string {
  const categories = (names.categoryPath ?? []).filter((name) => name.trim())
  return categories.join('-') || names.leadDocumentTitle || names.label || ''
}
