import {
  DEMO_PATH,
  DESKTOP_AUTH_CALLBACK_PATH,
  DEVELOPER_TOOLS_WINDOW_PATH,
  GIT_INTEGRATION_GUIDE_PATH,
  GUIDE_ARTICLE_IDS,
  type GuideArticleId,
  HOME_PATHS,
  JSON_FORMATTER_PATH,
  LEGAL_DOCUMENT_IDS,
  type LegalDocumentId,
  SECURITY_PAGE_PATH,
  SQL_FORMATTER_PATH,
  TOPIC_PAGE_IDS,
  type TopicPageId,
} from './paths.ts'

/** The part of `window.location` that chooses a page. */
export interface PageLocation {
  readonly pathname: string
  readonly hash: string
}

const PUBLIC_LINK_TOKEN_PATTERN = /^[\w-]{20,64}$/

export const isSecurityPageLocation = isAt(SECURITY_PAGE_PATH)
export const isGitIntegrationGuideLocation = isAt(GIT_INTEGRATION_GUIDE_PATH)
export const isJsonFormatterLocation = isAt(JSON_FORMATTER_PATH)
export const isSqlFormatterLocation = isAt(SQL_FORMATTER_PATH)
export const isDeveloperToolsWindowLocation = isAt(DEVELOPER_TOOLS_WINDOW_PATH)
export const isDesktopSocialAuthCallbackLocation = isAt(DESKTOP_AUTH_CALLBACK_PATH)

/** The demo can be named by the path or by the hash. */
export function isDemoLocation({ pathname, hash }: PageLocation): boolean {
  return isDemoPath(pathname) || isDemoPath(hashText(hash))
}

export function isHomeLocation({ pathname }: PageLocation): boolean {
  return Object.values(HOME_PATHS).includes(normalizeSitePath(pathname))
}

/** Null outside the blog. Its list has no slug. */
export function blogPageFromPath(path: string): { readonly slug: string | null } | null {
  const blog = /^\/blog(?:\/([^/]+))?$/.exec(normalizeSitePath(path))
  return blog && { slug: blog[1] ?? null }
}

export function topicPageIdFromLocation({ pathname }: PageLocation): TopicPageId | null {
  const path = normalizeSitePath(pathname)
  return TOPIC_PAGE_IDS.find((id) => path === `/${id}`) ?? null
}

export function guideArticleIdFromLocation({ pathname }: PageLocation): GuideArticleId | null {
  const path = normalizeSitePath(pathname)
  return GUIDE_ARTICLE_IDS.find((id) => path === `/guides/${id}`) ?? null
}

export function publicLinkTokenFromLocation({ pathname, hash }: PageLocation): string | null {
  return (
    publicLinkTokenFromText(hashText(hash)) ?? publicLinkTokenFromText(withoutEntryPage(pathname))
  )
}

/** Mail programs cut long addresses, and nothing else lies below "public/". */
export function isCutPublicLinkLocation(location: PageLocation): boolean {
  const texts = [hashText(location.hash), location.pathname]
  return (
    publicLinkTokenFromLocation(location) === null &&
    texts.some((text) => /(?:^|\/)public(?:\/|$)/.test(text))
  )
}

export function legalDocumentIdFromLocation({
  pathname,
  hash,
}: PageLocation): LegalDocumentId | null {
  const inHash = /^\/legal\/([^/?#]+)/.exec(hashText(hash))?.[1]
  const inPath = /\/legal\/([^/?#]+)/.exec(withoutEntryPage(pathname))?.[1]
  return [inHash, inPath].find(isLegalDocumentId) ?? null
}

export function invitationTokenFromLocation({ pathname, hash }: PageLocation): string | null {
  const inHash = /^\/invite\/([^/?#]+)/.exec(hashText(hash))?.[1]
  return inHash ?? /\/invite\/([^/?#]+)/.exec(withoutEntryPage(pathname))?.[1] ?? null
}

/** The address to which documents were sent, from the link in the e-mail. */
export function receivedShareEmailFromHash(hash: string): string | null {
  const [, query] = /^\/received-shared\?([^#]*)/.exec(hashText(hash)) ?? []
  return new URLSearchParams(query).get('email')?.trim().toLowerCase() || null
}

export function withoutEntryPage(path: string): string {
  return path.replace(/\/index\.html$/i, '')
}

function isLegalDocumentId(id: unknown): id is LegalDocumentId {
  return LEGAL_DOCUMENT_IDS.some((known) => known === id)
}

function isAt(path: string): (location: PageLocation) => boolean {
  return ({ pathname }) => normalizeSitePath(pathname) === path
}

function isDemoPath(text: string): boolean {
  const [path = ''] = text.split(/[?#]/, 1)
  return normalizeSitePath(path.startsWith('/') ? path : `/${path}`) === DEMO_PATH
}

/** The token is the last segment after "public/"; a readable name may stand before it. */
function publicLinkTokenFromText(text: string): string | null {
  const [, rest = ''] = /(?:^|\/)public\/([^?#]*)/.exec(text) ?? []
  const segments = rest.split('/').map((segment) => segment.trim())
  const token = segments.filter(Boolean).at(-1) ?? ''
  return PUBLIC_LINK_TOKEN_PATTERN.test(token) ? token : null
}

function normalizeSitePath(path: string): string {
  return withoutEntryPage(path).replace(/\/+$/, '') || '/'
}

function hashText(hash: string): string {
  return hash.replace(/^#/, '')
}
