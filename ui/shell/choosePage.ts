import type { RouteFields } from '../core/routes/useRouteState.ts'
import type { UpdateGateState } from '../core/update/updateGate.ts'

interface PageFacts {
  readonly route: RouteFields
  readonly gate: UpdateGateState
  readonly isSignedIn: boolean
  readonly isDemoUser: boolean
  readonly hasLoginError: boolean
  readonly invitation: {
    /** The invitation is loaded, loading or has something to say. */
    readonly hasContent: boolean
    readonly wantsEmailSignIn: boolean
  }
  readonly wantsReceivedShareSignIn: boolean
}

export type ShellPage =
  | 'required-update'
  | 'sign-in-callback'
  | 'public-link'
  | 'legal'
  | 'security'
  | 'git-guide'
  | 'guide'
  | 'developer-tools'
  | 'json-formatter'
  | 'sql-formatter'
  | 'demo-boot'
  | 'invitation'
  | 'received-share'
  | 'topic'
  | 'frame'
  | 'sign-in'

/** The one page that fills the window. */
export function choosePage(facts: PageFacts): ShellPage {
  const { route, gate, isSignedIn, invitation } = facts
  if (gate.status !== 'allowed') return 'required-update'
  if (route.isDesktopSocialAuthCallbackRoute) return 'sign-in-callback'
  if (route.publicLinkToken) return 'public-link'
  if (route.legalDocumentId) return 'legal'
  if (route.isSecurityPageRoute) return 'security'
  if (route.isGitIntegrationGuideRoute) return 'git-guide'
  if (route.publicGuideId) return 'guide'
  if (route.isDeveloperToolsWindowRoute) return 'developer-tools'
  if (route.isJsonFormatterToolRoute) return 'json-formatter'
  if (route.isSqlFormatterToolRoute) return 'sql-formatter'
  if (route.isDemoRoute && !facts.isDemoUser && !facts.hasLoginError) return 'demo-boot'
  if (
    route.invitationToken &&
    (isSignedIn ? invitation.hasContent : !invitation.wantsEmailSignIn)
  ) {
    return 'invitation'
  }
  if (route.receivedShareEmail && !isSignedIn && !facts.wantsReceivedShareSignIn) {
    return 'received-share'
  }
  if (!isSignedIn && route.seoTopicId) return 'topic'
  return isSignedIn ? 'frame' : 'sign-in'
}
