import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { translate } from '../../core/language/translate.ts'
import { socialProviderForEmail, socialProviderLabel } from '../../core/session/socialProviders.ts'
import type { AuthSession } from '../session/useAuthSession.ts'
import { isSameInvitationEmail } from './invitationEmail.ts'
import { startGoogleSignIn } from './startGoogleSignIn.ts'

interface ReceivedShareLinkOptions {
  /** The address that documents were shared with, from the location. */
  readonly email: string | null
  readonly session: AuthSession
  readonly hasActiveWorkspace: boolean
  readonly showReceivedDocuments: () => void
}

/** The link of a share mail leads the addressed account to its received documents. */
export function useReceivedShareLink({
  email,
  session,
  hasActiveWorkspace,
  showReceivedDocuments,
}: ReceivedShareLinkOptions) {
  const { currentUser, hasRestoredSession } = session
  const address = email?.trim().toLowerCase() ?? ''
  const isAddressed = isSameInvitationEmail(address, currentUser?.username)
  const [wantsEmailSignIn, setWantsEmailSignIn] = useState(false)
  /** The address whose documents were shown already: the user may go elsewhere afterwards. */
  const [shownFor, setShownFor] = useState('')

  // biome-ignore lint/correctness/useExhaustiveDependencies: a choice made for another address does not count
  useEffect(() => {
    setWantsEmailSignIn(false)
    setShownFor('')
  }, [address])

  useEffect(() => {
    // Without a workspace the menu is closed to everybody, so the wish waits for one.
    if (!isAddressed || !hasActiveWorkspace || shownFor === address) return
    setShownFor(address)
    showReceivedDocuments()
  }, [isAddressed, hasActiveWorkspace, shownFor, address, showReceivedDocuments])

  const askedFor = useRef('')
  const askForAddressedAccount = useEffectEvent(async () => {
    const isSomebodyElse = currentUser !== null
    if (!isSomebodyElse && askedFor.current === address) return
    askedFor.current = address
    if (isSomebodyElse) await session.signOut()
    const provider = socialProviderForEmail(address)
    session.setNotice(
      accountNotice(address, provider && socialProviderLabel(provider), isSomebodyElse),
    )
  })
  const mustAsk = hasRestoredSession && address !== '' && !isAddressed
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked anew for another address and for whoever signs in
  useEffect(() => {
    if (mustAsk) void askForAddressedAccount()
  }, [mustAsk, address, currentUser?.id])

  return {
    address,
    wantsEmailSignIn,
    signInWithGoogle: () => startGoogleSignIn(session, window.location.href),
    signInWithEmail: () => {
      setWantsEmailSignIn(true)
      session.setNotice(translate('{0} 계정으로 로그인하거나 회원가입해 주세요.', { 0: address }))
    },
  }
}

function accountNotice(address: string, provider: string | null, isAgain: boolean): string {
  if (!provider) return translate('{0} 계정으로 로그인해 주세요.', { 0: address })
  return isAgain
    ? translate('{0} 계정으로 다시 로그인하거나 {1} 시작을 눌러 주세요.', {
        0: address,
        1: provider,
      })
    : translate('{0} 계정으로 로그인하거나 {1} 시작을 눌러 주세요.', { 0: address, 1: provider })
}
