import { withoutEntryPage } from '../../../contract/routes/locations.ts'
import { type LegalDocumentId, TOPIC_PAGE_IDS } from '../../../contract/routes/paths.ts'

const SITE_SECTIONS = ['public', 'invite', 'legal', 'tools', 'security', ...TOPIC_PAGE_IDS]
const FIRST_SECTION_TO_END = new RegExp(`/(?:${SITE_SECTIONS.join('|')})(?:/.*)?$`, 'i')

/** The path below which the site is served, seen from one of its pages; empty for the root. */
export function publicBasePath(path: string): string {
  return withoutEntryPage(path).replace(FIRST_SECTION_TO_END, '').replace(/\/+$/, '')
}

export function getSiteBaseUrl(): string {
  if (typeof window === 'undefined') return '/'
  // Not resolved like a link: a path that begins with "//" would lead to another host.
  const { protocol, host, pathname } = window.location
  return `${protocol}//${host}${publicBasePath(pathname)}/`
}

export function legalPageUrl(id: LegalDocumentId): string {
  if (typeof window === 'undefined') return `/legal/${id}`
  const { protocol, origin } = window.location
  return /^https?:$/.test(protocol) ? `${origin}/legal/${id}` : `${getSiteBaseUrl()}#/legal/${id}`
}
