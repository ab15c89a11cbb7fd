import { useEffect } from 'react'
import { subscribeDecisions, withdrawDecisions } from '../../core/dialogs/decisionQueue.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { readCurrentUser } from '../../core/session/currentUser.ts'
import { startGoogleSignIn } from '../links/startGoogleSignIn.ts'
import type { Shell } from '../useShell.ts'
import { AuthScreen } from './AuthScreen.tsx'

/** The sign-in card, prepared by the link through which the user came. */
export function SignInPage({ shell }: { readonly shell: Shell }) {
  useAppLanguage()
  // It asks nothing itself: what comes now was begun in the frame below, and would lie over it.
  useEffect(
    () =>
      subscribeDecisions(() => {
        if (!readCurrentUser()) withdrawDecisions()
      }),
    [],
  )
  const { session, route, invitationLink, receivedShareLink } = shell
  const invitedEmail = invitationLink.invitation?.invitedEmail ?? ''
  const sharedWith = receivedShareLink.address
  const cameByLink = sharedWith !== '' || route.invitationToken !== null
  return (
    <AuthScreen
      isDesktopMacWindow={shell.isDesktopMacWindow}
      initialEmail={sharedWith || invitedEmail}
      cameByLink={cameByLink || (route.isDemoRoute && session.problem !== null)}
      isSubmitting={session.isLoggingIn}
      refusal={session.problem}
      notice={session.notice || linkNotice(sharedWith, route.invitationToken)}
      onRefusalOutdated={() => session.setError('')}
      onLogin={session.login}
      onGoogleLogin={() =>
        startGoogleSignIn(session, cameByLink ? window.location.href : undefined)
      }
      onRegister={session.register}
      onResetPassword={session.resetPassword}
    />
  )
}

function linkNotice(sharedWith: string, invitationToken: string | null): string {
  if (sharedWith) {
    return translate('{0} 계정으로 로그인하거나 Google로 시작해 주세요.', { 0: sharedWith })
  }
  return invitationToken
    ? translate('초대를 수락하려면 초대받은 이메일로 로그인하거나 회원가입해 주세요.')
    : ''
}
