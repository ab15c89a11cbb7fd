import { desktopBridge } from '../../core/desktop.ts'
import { errorText } from '../../core/errorText.ts'
import { translate } from '../../core/language/translate.ts'
import { createDesktopSocialAuthCallbackUrl } from '../../core/session/desktopHandoff.ts'
import { startGoogleLoginRedirect } from '../../core/session/googleSignIn.ts'

/** Leaves for Google. The desktop application gets the result through the default browser. */
export async function startGoogleSignIn(
  setError: (text: string) => void,
  returnAddress?: string,
): Promise<void> {
  setError('')
  try {
    await startGoogleLoginRedirect(
      desktopBridge()?.isDesktop ? createDesktopSocialAuthCallbackUrl() : returnAddress,
    )
  } catch (failure) {
    setError(errorText(failure, translate('Supabase Google 로그인을 시작하지 못했습니다.')))
  }
}
