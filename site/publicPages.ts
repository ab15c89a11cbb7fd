import type { RouteState } from '../contract/routes/readRoute.ts'

/** The pages that look the same to everybody, signed in or not. */
export type PublicPageKind = SitePageKind | 'developer-tools' | 'json-formatter' | 'sql-formatter'

/** Those that are drawn here; the formatters lie in `ui/tools/`. */
export type SitePageKind =
  'home' | 'blog' | 'public-link' | 'legal' | 'security' | 'git-guide' | 'guide' | 'topic'

/** The page that the location names: the first that fits. */
export function choosePublicPage(route: RouteState): PublicPageKind | null {
  if (route.publicLinkToken || route.isCutPublicLinkRoute) return 'public-link'
  if (route.legalDocumentId) return 'legal'
  if (route.isSecurityPageRoute) return 'security'
  if (route.isGitIntegrationGuideRoute) return 'git-guide'
  if (route.publicGuideId) return 'guide'
  if (route.isDeveloperToolsWindowRoute) return 'developer-tools'
  if (route.isJsonFormatterToolRoute) return 'json-formatter'
  if (route.isSqlFormatterToolRoute) return 'sql-formatter'
  return route.seoTopicId ? 'topic' : null
}
