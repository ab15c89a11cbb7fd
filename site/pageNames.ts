import type { AppLanguage } from '../contract/desktop.ts'
import { blogPageFromPath, withoutEntryPage } from '../contract/routes/locations.ts'
import {
  GIT_INTEGRATION_GUIDE_PATH,
  type GuideArticleId,
  HOME_PATHS,
  JSON_FORMATTER_PATH,
  type LegalDocumentId,
  SECURITY_PAGE_PATH,
  SQL_FORMATTER_PATH,
  type TopicPageId,
} from '../contract/routes/paths.ts'
import type { RouteState } from '../contract/routes/readRoute.ts'

export type FormatterKind = 'json-formatter' | 'sql-formatter'

/** A page that is drawn from the site's own words. */
export type ContentPageName =
  | { readonly kind: 'home'; readonly language: AppLanguage }
  | { readonly kind: 'topic'; readonly id: TopicPageId }
  | { readonly kind: 'guide'; readonly id: GuideArticleId }
  | { readonly kind: 'legal'; readonly id: LegalDocumentId }
  /** Without a slug: the list. */
  | { readonly kind: 'blog'; readonly slug: string | null }
  | { readonly kind: 'security' }
  | { readonly kind: 'git-guide' }

export type SitePageName = ContentPageName | { readonly kind: FormatterKind }

/** The page that a location names; the home page where it names none. */
export function contentPageAt(route: RouteState, pathname: string): ContentPageName {
  const blog = blogPageFromPath(pathname)
  if (blog) return { kind: 'blog', slug: blog.slug }
  if (route.legalDocumentId) return { kind: 'legal', id: route.legalDocumentId }
  if (route.isSecurityPageRoute) return { kind: 'security' }
  if (route.isGitIntegrationGuideRoute) return { kind: 'git-guide' }
  if (route.publicGuideId) return { kind: 'guide', id: route.publicGuideId }
  if (route.seoTopicId) return { kind: 'topic', id: route.seoTopicId }
  return { kind: 'home', language: /^\/en\/?$/.test(withoutEntryPage(pathname)) ? 'en' : 'ko' }
}

export function pathOf(page: SitePageName): string {
  switch (page.kind) {
    case 'home':
      return HOME_PATHS[page.language]
    case 'topic':
      return `/${page.id}`
    case 'guide':
      return `/guides/${page.id}`
    case 'legal':
      return `/legal/${page.id}`
    case 'blog':
      return page.slug === null ? '/blog/' : `/blog/${page.slug}/`
    case 'security':
      return SECURITY_PAGE_PATH
    case 'git-guide':
      return GIT_INTEGRATION_GUIDE_PATH
    case 'json-formatter':
      return JSON_FORMATTER_PATH
    case 'sql-formatter':
      return SQL_FORMATTER_PATH
  }
}
