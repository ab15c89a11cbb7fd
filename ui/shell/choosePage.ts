/*
 * Picks the one page to show from the route, the update gate, the sign-in state and the wishes to
 * sign in. The first check that matches returns, so the order of the checks is the order of
 * priority, and moving one changes which page wins.
 */
import type { RouteState } from '../../contract/routes/readRoute.ts'
import { choosePublicPage, type PublicPageKind } from '../../site/publicPages.ts'
import type { UpdateGateState } from '../core/update/updateGate.ts'

interface PageFacts {
  readonly route: RouteState
  readonly gate: UpdateGateState
  readonly isSignedIn: boolean
  readonly invitation: {
    /** It is loaded, loading or has something to say. */
    readonly hasContent: boolean
    readonly wantsEmailSignIn: boolean
  }
  readonly wantsReceivedShareSignIn: boolean
}

export type ShellPage =
  | PublicPageKind
  | 'required-update'
  | 'sign-in-callback'
  | 'invitation'
  | 'received-share'
  | 'frame'
  | 'sign-in'

/** The one page that fills the window. */
export function choosePage(facts: PageFacts): ShellPage {
  const { route, gate, isSignedIn, invitation } = facts
  if (gate.status !== 'allowed') return 'required-update'
  if (route.isDesktopSocialAuthCallbackRoute) return 'sign-in-callback'
  const publicPage = choosePublicPage(route)
  // A 'topic' page is held back: a signed-in user gets the frame at its address, and a visitor
  // gets the topic from the last line.
  if (publicPage && publicPage !== 'topic') return publicPage
  // Signed in, the invitation needs content to show. Signed out, it shows even without content,
  // until the visitor asks for the email sign-in and falls through to 'sign-in'.
  if (
    route.invitationToken &&
    (isSignedIn ? invitation.hasContent : !invitation.wantsEmailSignIn)
  ) {
    return 'invitation'
  }
  if (route.receivedShareEmail && !isSignedIn && !facts.wantsReceivedShareSignIn) {
    return 'received-share'
  }
  if (isSignedIn) return 'frame'
  return publicPage ?? 'sign-in'
}
