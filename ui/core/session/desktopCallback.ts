import { completeSupabaseGoogleLogin, publishDesktopSocialAuthHandoff } from '../api/account.ts'
import { errorText } from '../errorText.ts'
import { translate } from '../language/translate.ts'
import { isLocalHostName } from '../settings/baseUrls.ts'
import {
  buildDesktopAuthProtocolUrl,
  readDesktopAuthRequestIdParam,
  readDesktopSocialAuthTokenParam,
} from './desktopHandoff.ts'
import { getSupabaseGoogleAccessToken, readAccessTokenFromHash } from './googleSignIn.ts'

/** How far the browser has come with handing a sign-in over to the desktop application. */
export type HandoffProgress = { readonly failure?: string } & (
  | { readonly step: 'missing' | 'checking' }
  | { readonly step: 'opening' | 'delivered'; readonly token: string }
)

type Report = (progress: HandoffProgress) => void

const CLOSES_AFTER_MS = 800

/** What the address of the page brings along. */
export function readHandoff(location: Location): HandoffProgress {
  const token = readDesktopSocialAuthTokenParam(location)
  if (token) return { step: 'opening', token }
  return { step: readAccessTokenFromHash(location) ? 'checking' : 'missing' }
}

/**
 * Gives the sign-in to the application on this computer by its own address. A local application has none, and
 * fetches what was delivered.
 */
export async function handSignInOver(location: Location, report: Report): Promise<void> {
  const token = await findDesktopToken(location, report)
  if (!token) return
  const isDelivered =
    isLocalHostName(location.hostname) && (await deliverSignIn(location, token, report))
  if (!isDelivered) location.assign(buildDesktopAuthProtocolUrl(token, location))
}

/** Gives the sign-in to whoever made the request id, wherever they are: only the user can tell that it was they. */
export async function deliverSignIn(
  location: Location,
  token: string,
  report: Report,
): Promise<boolean> {
  const requestId = readDesktopAuthRequestIdParam(location)
  if (!requestId) return false
  try {
    await publishDesktopSocialAuthHandoff(requestId, token)
    report({ step: 'delivered', token })
    setTimeout(() => window.close(), CLOSES_AFTER_MS)
    return true
  } catch (error) {
    const failure = errorText(error, translate('앱 로그인 연결 정보를 전달하지 못했습니다.'))
    report({ step: 'opening', token, failure })
    return false
  }
}

async function findDesktopToken(location: Location, report: Report): Promise<string | null> {
  const found = readHandoff(location)
  if (found.step !== 'checking') return 'token' in found ? found.token : null
  try {
    const token = await requestDesktopToken()
    report({ step: 'opening', token })
    return token
  } catch (error) {
    const failure = errorText(error, translate('Supabase Google 로그인을 완료하지 못했습니다.'))
    report({ step: 'missing', failure })
    return null
  }
}

async function requestDesktopToken(): Promise<string> {
  const result = await completeSupabaseGoogleLogin(await getSupabaseGoogleAccessToken(), {
    termsOfServiceAgreed: false,
    privacyPolicyAgreed: false,
    deferSignupConsent: true,
    desktop: true,
  })
  if (result.consentRequired) {
    throw new Error(
      translate(
        '구글 가입을 계속하려면 웹에서 이용약관과 개인정보 수집·이용에 동의한 뒤 다시 로그인해 주세요.',
      ),
    )
  }
  if (!result.desktopSocialAuthToken) {
    throw new Error(translate('데스크톱 로그인 연결 정보를 만들지 못했습니다. 다시 시도해 주세요.'))
  }
  return result.desktopSocialAuthToken
}
