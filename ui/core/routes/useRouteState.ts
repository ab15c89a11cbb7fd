import { useEffect, useState } from 'react'
import type { AppMenuId } from '../../../contract/menus.ts'
import { menuIdFromHash } from '../menus/menuIds.ts'
import {
  guideArticleIdFromLocation,
  invitationTokenFromLocation,
  isCutPublicLinkLocation,
  isDemoLocation,
  isDesktopSocialAuthCallbackLocation,
  isDeveloperToolsWindowLocation,
  isGitIntegrationGuideLocation,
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

/** Follows the location; `onHashMenuChange` hears of each change that names a menu. */
export function useRouteState(onHashMenuChange: (menu: AppMenuId) => void): RouteState {
  const [route, setRoute] = useState(() => readRoute(window.location))

  useEffect(() => {
    const follow = () => {
      setRoute(readRoute(window.location))
      const menu = menuIdFromHash(window.location.hash)
      if (menu) onHashMenuChange(menu)
    }
    window.addEventListener('hashchange', follow)
    window.addEventListener('popstate', follow)
    return () => {
      window.removeEventListener('hashchange', follow)
      window.removeEventListener('popstate', follow)
    }
  }, [onHashMenuChange])

  return route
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
