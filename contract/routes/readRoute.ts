import {
  blogPageFromPath,
  guideArticleIdFromLocation,
  invitationTokenFromLocation,
  isCutPublicLinkLocation,
  isDemoLocation,
  isDesktopSocialAuthCallbackLocation,
  isDeveloperToolsWindowLocation,
  isGitIntegrationGuideLocation,
  isHomeLocation,
  isJsonFormatterLocation,
  isSecurityPageLocation,
  isSqlFormatterLocation,
  legalDocumentIdFromLocation,
  type PageLocation,
  publicLinkTokenFromLocation,
  receivedShareEmailFromHash,
  topicPageIdFromLocation,
} from './locations.ts'
import type { GuideArticleId, LegalDocumentId, TopicPageId } from './paths.ts'

/** What the location selects. Several members may be set at once; whoever shows pages ranks them. */
export interface RouteState {
  readonly publicLinkToken: string | null
  /** A public link without a whole token. */
  readonly isCutPublicLinkRoute: boolean
  readonly legalDocumentId: LegalDocumentId | null
  readonly seoTopicId: TopicPageId | null
  readonly publicGuideId: GuideArticleId | null
  readonly isSecurityPageRoute: boolean
  readonly isGitIntegrationGuideRoute: boolean
  readonly isDemoRoute: boolean
  readonly isJsonFormatterToolRoute: boolean
  readonly isDeveloperToolsWindowRoute: boolean
  readonly isSqlFormatterToolRoute: boolean
  readonly isDesktopSocialAuthCallbackRoute: boolean
  readonly invitationToken: string | null
  readonly receivedShareEmail: string | null
}

export function readRoute(location: PageLocation): RouteState {
  return {
    publicLinkToken: publicLinkTokenFromLocation(location),
    isCutPublicLinkRoute: isCutPublicLinkLocation(location),
    legalDocumentId: legalDocumentIdFromLocation(location),
    seoTopicId: topicPageIdFromLocation(location),
    publicGuideId: guideArticleIdFromLocation(location),
    isSecurityPageRoute: isSecurityPageLocation(location),
    isGitIntegrationGuideRoute: isGitIntegrationGuideLocation(location),
    isDemoRoute: isDemoLocation(location),
    isJsonFormatterToolRoute: isJsonFormatterLocation(location),
    isDeveloperToolsWindowRoute: isDeveloperToolsWindowLocation(location),
    isSqlFormatterToolRoute: isSqlFormatterLocation(location),
    isDesktopSocialAuthCallbackRoute: isDesktopSocialAuthCallbackLocation(location),
    invitationToken: invitationTokenFromLocation(location),
    receivedShareEmail: receivedShareEmailFromHash(location.hash),
  }
}

/** Whether an address names no page. The home page is then shown in its place. */
export function isUnknownLocation(location: PageLocation): boolean {
  const named = Object.values(readRoute(location)).filter(
    (value) => value !== null && value !== false,
  )
  return named.length === 0 && !isHomeLocation(location) && !blogPageFromPath(location.pathname)
}
