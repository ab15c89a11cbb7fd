import { desktopBridge } from '../../core/desktop.ts'
import { errorText } from '../../core/errorText.ts'
import { translate } from '../../core/language/translate.ts'
import { createDesktopSocialAuthCallbackUrl } from '../../core/session/desktopHandoff.ts'
import { startGoogleLoginRedirect } from '../../core/session/googleSignIn.ts'
import { waitingForBrowserText } from '../session/useDesktopTokens.ts'

interface SignInMessages {
  readonly setError: (text: string) => void
  readonly setNotice: (text: string) => void
}

/** Leaves for Google. The desktop application gets the result through the default browser. */
export async function startGoogleSignIn(
  { setError, setNotice }: SignInMessages,
  returnAddress?: string,
): Promise<void> {
  setError('')
  const isDesktop = desktopBridge()?.isDesktop
  try {
    await startGoogleLoginRedirect(isDesktop ? createDesktopSocialAuthCallbackUrl() : returnAddress)
    if (isDesktop) setNotice(waitingForBrowserText())
  } catch (failure) {
    setError(errorText(failure, translate('Supabase Google 로그인을 시작하지 못했습니다.')))
  }
}
