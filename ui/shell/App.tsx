import { isDeveloperToolsWindowLocation } from '../../contract/routes/locations.ts'
import { PrivateHead } from '../../site/head/PrivateHead.tsx'
import { loadFormatterFrame, PublicPage } from '../../site/PublicPage.tsx'
import { choosePublicPage } from '../../site/publicPages.ts'
import { noteSyllables } from '../core/keyboard/endOfSyllable.ts'
import { installFieldHistory } from '../core/keyboard/fieldHistory.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { DesktopSocialAuthCallbackPage } from '../core/session/DesktopSocialAuthCallbackPage.tsx'
import { useColorTheme } from '../core/theme/useColorTheme.ts'
import { RequiredDesktopUpdateScreen } from '../core/update/RequiredDesktopUpdateScreen.tsx'
import { isToolPage, ToolRoute } from '../tools/formatters/ToolRoute.tsx'
import { SignInPage } from './auth/SignInPage.tsx'
import { SocialConsentDialog } from './auth/SocialConsentDialog.tsx'
import { choosePage, type ShellPage } from './choosePage.ts'
import { Frame } from './frame/Frame.tsx'
import { InvitationLanding } from './links/InvitationLanding.tsx'
import { SharedDocumentsLanding } from './links/SharedDocumentsLanding.tsx'
import { type Shell, useShell } from './useShell.ts'

// Here, since visitors of a link load nothing that they don't need.
installFieldHistory()
noteSyllables()

/** The signed-in application. */
export default function App() {
  // The tools have no session, no update gate and no news of their own.
  return isDeveloperToolsWindowLocation(window.location) ? <ToolsWindow /> : <MainWindow />
}

function ToolsWindow() {
  useColorTheme()
  return <ToolRoute loadFrame={loadFormatterFrame} kind="developer-tools" />
}

/** One page fills the window. */
function MainWindow() {
  useAppLanguage()
  const shell = useShell()
  const page = choosePage({
    route: shell.route,
    gate: shell.gate,
    isSignedIn: shell.session.currentUser !== null,
    invitation: shell.invitationLink,
    wantsReceivedShareSignIn: shell.receivedShareLink.wantsEmailSignIn,
  })
  return (
    <>
      {/* Once there is a frame it stays mounted under any other page: it may hold unsaved work. */}
      {shell.user && <Frame shell={shell} isHidden={page !== 'frame'} />}
      {(page === 'frame' || !choosePublicPage(shell.route)) && <PrivateHead route={shell.route} />}
      <CoveringPage page={page} shell={shell} />
    </>
  )
}

function CoveringPage({ page, shell }: { readonly page: ShellPage; readonly shell: Shell }) {
  if (isToolPage(page))
    return (
      <ToolRoute
        loadFrame={loadFormatterFrame}
        kind={page}
        isAuthenticated={shell.session.currentUser !== null}
      />
    )
  switch (page) {
    case 'frame':
      return null
    case 'required-update':
      return shell.gate.status === 'allowed' ? null : (
        <RequiredDesktopUpdateScreen
          state={shell.gate}
          isDesktopMacWindow={shell.isDesktopMacWindow}
        />
      )
    case 'sign-in-callback':
      return <DesktopSocialAuthCallbackPage />
    case 'invitation':
      return withConsent(<InvitationLanding shell={shell} />, shell)
    case 'received-share':
      return withConsent(<SharedDocumentsLanding shell={shell} />, shell)
    case 'sign-in':
      return withConsent(<SignInPage shell={shell} />, shell)
    default:
      return <PublicPage kind={page} linkToken={shell.route.publicLinkToken} />
  }
}

/** A social sign-up may still wait for its consents on any page of a signed-out visitor. */
function withConsent(page: React.ReactNode, { session }: Shell) {
  return (
    <>
      {page}
      <SocialConsentDialog consent={session.socialConsent} />
    </>
  )
}
