import { useEffect, useEffectEvent, useState } from 'react'
import type { InvitationLink } from '../../../contract/api/workspaces.ts'
import {
  acceptWorkspaceInvitationByToken,
  getWorkspaceInvitationByToken,
} from '../../core/api/members.ts'
import { errorText } from '../../core/errorText.ts'
import { translate } from '../../core/language/translate.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import { replaceLocation } from '../../core/routes/history.ts'
import { socialProviderForEmail, socialProviderLabel } from '../../core/session/socialProviders.ts'
import {
  clearPendingInvitationSocialAuth,
  readPendingInvitationSocialAuth,
  storePendingInvitationSocialAuth,
} from '../session/pendingInvitationSocialAuth.ts'
import type { AuthSession } from '../session/useAuthSession.ts'
import { isSameInvitationEmail } from './invitationEmail.ts'
import { startGoogleSignIn } from './startGoogleSignIn.ts'

interface InvitationLinkOptions {
  /** The invitation's token in the location. */
  readonly token: string | null
  readonly session: AuthSession
  /** Asks about unsaved work before the workspace changes. */
  readonly mayLeave: () => Promise<boolean>
  readonly onAccepted: (workspaceId: number) => Promise<unknown>
}

/** The invitation that the location names, and the ways to accept it. */
export function useInvitationLink({ token, session, mayLeave, onAccepted }: InvitationLinkOptions) {
  const [invitation, setInvitation] = useState<InvitationLink | null>(null)
  const [isLoading, setIsLoading] = useState(false)
  const [isAccepting, setIsAccepting] = useState(false)
  const [message, setMessage] = useState<Message>(NO_MESSAGE)
  const [wantsEmailSignIn, setWantsEmailSignIn] = useState(false)
  const { currentUser, hasRestoredSession } = session

  useEffect(() => {
    setInvitation(null)
    setMessage(NO_MESSAGE)
    setWantsEmailSignIn(false)
    if (!token) return
    let isCurrent = true
    setIsLoading(true)
    getWorkspaceInvitationByToken(token)
      .then((loaded) => isCurrent && setInvitation(loaded))
      .catch((failure) => {
        if (!isCurrent) return
        setMessage(failed(errorText(failure, translate('초대 링크를 확인하지 못했습니다.'))))
      })
      .finally(() => isCurrent && setIsLoading(false))
    return () => {
      isCurrent = false
      setIsLoading(false)
    }
  }, [token])

  const accept = async (): Promise<boolean> => {
    if (!token || !(await mayLeave())) return false
    setIsAccepting(true)
    setMessage(NO_MESSAGE)
    try {
      const { workspaceId } = await acceptWorkspaceInvitationByToken(token)
      setMessage(muted(translate('초대를 수락했습니다. 워크스페이스로 이동합니다.')))
      await onAccepted(workspaceId)
      // The address would show the used invitation again at the next start.
      const { pathname, search } = window.location
      replaceLocation(pathname.includes('/invite/') ? '/' : pathname + search)
      return true
    } catch (failure) {
      setMessage(failed(errorText(failure, translate('초대를 수락하지 못했습니다.'))))
      return false
    } finally {
      setIsAccepting(false)
    }
  }

  const isSettled =
    hasRestoredSession && token !== null && invitation !== null && !isLoading && !isAccepting
  const invitedEmail = invitation?.invitedEmail ?? null
  const isInvited = !invitedEmail || isSameInvitationEmail(invitedEmail, currentUser?.username)

  const finishSocialSignIn = useEffectEvent(async () => {
    const pending = readPendingInvitationSocialAuth()
    if (pending?.token !== token || session.socialConsent.provider) return
    if (currentUser && !isInvited) return
    // It counts for one attempt; after that it takes a click.
    clearPendingInvitationSocialAuth()
    if (!currentUser) {
      setMessage(
        failed(
          translate('{0} 인증 후 로그인 세션을 확인하지 못했습니다. 다시 시작해 주세요.', {
            0: socialProviderLabel(pending.provider),
          }),
        ),
      )
      return
    }
    await accept()
  })

  const refuseOtherAccount = useEffectEvent(async () => {
    const provider = socialProviderForEmail(invitedEmail)
    if (!invitedEmail || !provider || !currentUser || isInvited || wantsEmailSignIn) return
    const pending = readPendingInvitationSocialAuth()
    const { username } = currentUser
    clearPendingInvitationSocialAuth()
    await session.signOut()
    setMessage(
      failed(
        translate(
          '{0} 로그인 계정({1})이 초대 이메일({2})과 다릅니다. {3} 계정으로 다시 시작해 주세요.',
          {
            0: socialProviderLabel(pending?.provider ?? provider),
            1: username,
            2: invitedEmail,
            3: invitedEmail,
          },
        ),
      ),
    )
    session.setNotice(
      translate('{0} 계정으로 다시 로그인하거나 {1} 시작을 눌러 주세요.', {
        0: invitedEmail,
        1: socialProviderLabel(provider),
      }),
    )
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: looked at anew whenever another account is signed in
  useEffect(() => {
    if (!isSettled) return
    void refuseOtherAccount()
    void finishSocialSignIn()
  }, [isSettled, currentUser?.id])

  return {
    invitation,
    hasContent: invitation !== null || isLoading || message.text !== '',
    isLoading,
    isAccepting,
    message,
    wantsEmailSignIn,
    accept,
    signInWithGoogle: () => {
      if (token) storePendingInvitationSocialAuth('google', token)
      const { setError } = session
      const setNotice = (text: string) => setMessage(muted(text))
      return startGoogleSignIn({ setError, setNotice }, window.location.href)
    },
    signInWithEmail: () => {
      clearPendingInvitationSocialAuth()
      setWantsEmailSignIn(true)
      session.setNotice(
        translate('초대를 수락하려면 초대받은 이메일로 로그인하거나 회원가입해 주세요.'),
      )
    },
  }
}
