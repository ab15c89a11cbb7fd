/*
 * Shows what an invitation link offers and lets the reader act on it. The invitation, its progress
 * and its message come from shell.invitationLink, the user and a further error from the session. A
 * signed-in user gets one button to accept; anyone else gets two ways to sign in. InvitationText
 * words the three states of the link: loading, not available and loaded.
 */
import type { InvitationLink } from '../../../contract/api/workspaces.ts'
import { BrandLogo } from '../../core/brand/BrandLogo.tsx'
import { Button } from '../../core/components/Button.tsx'
import { CardPage } from '../../core/components/CardPage.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import type { Shell } from '../useShell.ts'
import { workspaceKindLabel } from '../workspaces/workspaceNames.ts'
import '../../core/components/CardPage.css'

/** Where an invitation mail leads. */
export function InvitationLanding({ shell }: { readonly shell: Shell }) {
  useAppLanguage()
  const link = shell.invitationLink
  // Decides which buttons appear. Accepting is disabled while the link is loading or has no
  // invitation. The sign-in buttons do not depend on that, so a visitor can go on even if the
  // invitation could not be read.
  const isSignedIn = shell.session.currentUser !== null
  return (
    <CardPage isDesktopMacWindow={shell.isDesktopMacWindow} isAlwaysLight>
      <BrandLogo subtitle={translate('워크스페이스 초대')} />
      <p className="auth-eyebrow">Invitation</p>
      <InvitationText invitation={link.invitation} isLoading={link.isLoading} />
      <StatusLine tone={link.message.tone}>{translate(link.message.text)}</StatusLine>
      <StatusLine tone="error">{translate(shell.session.error)}</StatusLine>
      <div className="auth-actions">
        {isSignedIn ? (
          <Button
            kind="primary"
            size="lg"
            block
            busy={link.isAccepting}
            busyText={translate('수락 중...')}
            disabled={link.isLoading || !link.invitation}
            onClick={() => void link.accept()}
          >
            {translate('초대 수락하기')}
          </Button>
        ) : (
          <>
            <Button kind="primary" size="lg" block onClick={() => void link.signInWithGoogle()}>
              {translate('Google로 시작하고 초대 수락하기')}
            </Button>
            <Button size="lg" block onClick={link.signInWithEmail}>
              {translate('이메일로 로그인/가입하기')}
            </Button>
          </>
        )}
      </div>
    </CardPage>
  )
}

/**
 * Expects null for an invitation that is not there, be it still loading or failed; isLoading tells
 * the two apart.
 */
function InvitationText({
  invitation,
  isLoading,
}: {
  readonly invitation: InvitationLink | null
  readonly isLoading: boolean
}) {
  useAppLanguage()
  // Has to come before the null check, or the text about the failure would show while the link is
  // still being read.
  if (isLoading) return <h1 className="auth-lead">{translate('초대 링크를 확인하는 중입니다.')}</h1>
  if (!invitation) {
    return <h1 className="auth-lead">{translate('초대 정보를 불러오지 못했습니다.')}</h1>
  }
  // The address and the expiry are optional. Each brings its own line break, so a missing one
  // leaves no blank line in the paragraph.
  const { workspaceName, workspaceScope, invitedByName, invitedEmail, expiresAt } = invitation
  // The label is placed in the middle of the sentence below as {1}, so it goes through
  // withinSentence first and is not used as it would stand alone.
  const kind = withinSentence(workspaceKindLabel(workspaceScope))
  return (
    <>
      <h1 className="auth-title">{workspaceName}</h1>
      <p className="auth-lead">
        {translate('{0} 님이 {1}로 초대했습니다.', { 0: invitedByName, 1: kind })}
        {invitedEmail && (
          <>
            <br />
            {translate('초대 이메일: {0}', { 0: invitedEmail })}
          </>
        )}
        {expiresAt && (
          <>
            <br />
            {translate('만료:{0}{1}', { 0: ' ', 1: formatSeoulDateTime(expiresAt) })}
          </>
        )}
      </p>
    </>
  )
}
