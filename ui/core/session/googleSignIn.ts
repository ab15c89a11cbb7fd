import type { GoTrueClient } from '@supabase/auth-js'
import { isDesktopSocialAuthCallbackLocation } from '../../../contract/routes/locations.ts'
import { translate } from '../language/translate.ts'
import { getAppBaseUrl } from '../settings/baseUrls.ts'
import { readBuildSetting } from '../settings/buildSettings.ts'
import { markSocialAuthBackGuard } from './socialAuthBackGuard.ts'

/** Where a sign-in returns to that did not start in the desktop application. */
const GOOGLE_AUTH_CALLBACK_PATH = '/auth/google/callback'

let hostedAuth: Promise<GoTrueClient> | null = null

/** Sends the page to Google. */
export async function startGoogleLoginRedirect(redirectUri = getAppBaseUrl()): Promise<void> {
  markSocialAuthBackGuard('google')
  await beginSupabaseGoogleOAuth(redirectUri)
}

/** The token with which Google's answer is handed to the backend, on the page that Google returned to. */
export async function getSupabaseGoogleAccessToken(): Promise<string> {
  const auth = await getHostedAuth()
  const { data, error } = await auth.getSession()
  const token = data.session?.access_token.trim() || readAccessTokenFromHash(window.location)
  if (token) return token
  throw new Error(
    error?.message ??
      translate('Supabase Google 로그인 정보를 찾지 못했습니다. 다시 시도해 주세요.'),
  )
}

/** What the hosted service appends to the address it returns to. */
export function readAccessTokenFromHash({ hash }: Pick<Location, 'hash'>): string {
  return new URLSearchParams(hash.replace(/^#/, '')).get('access_token')?.trim() ?? ''
}

async function beginSupabaseGoogleOAuth(redirectUri: string): Promise<void> {
  const redirectTo = googleReturnAddress(redirectUri)
  const auth = await getHostedAuth()
  const { error } = await auth.signInWithOAuth({ provider: 'google', options: { redirectTo } })
  if (error) throw new Error(error.message)
}

function googleReturnAddress(redirectUri: string): string {
  const url = URL.canParse(redirectUri) ? new URL(redirectUri) : null
  if (url?.protocol !== 'http:' && url?.protocol !== 'https:') {
    throw new Error(translate('구글 로그인 리다이렉트 주소 형식이 올바르지 않습니다.'))
  }
  return isDesktopSocialAuthCallbackLocation(url)
    ? redirectUri
    : `${url.origin}${GOOGLE_AUTH_CALLBACK_PATH}`
}

/** One client for the page, loaded when somebody signs in with Google. */
function getHostedAuth(): Promise<GoTrueClient> {
  hostedAuth ??= createHostedAuth().catch((error) => {
    hostedAuth = null
    throw error
  })
  return hostedAuth
}

async function createHostedAuth(): Promise<GoTrueClient> {
  const projectUrl = readBuildSetting('SUPABASE_URL')
  const publishableKey = readBuildSetting('SUPABASE_PUBLISHABLE_KEY')
  if (!projectUrl || !publishableKey) {
    throw new Error(translate('Supabase Google 로그인 설정이 아직 완료되지 않았습니다.'))
  }
  const { GoTrueClient } = await import('@supabase/auth-js')
  return new GoTrueClient({
    // "/" stands for a service under the application's own origin.
    url: new URL(`${projectUrl.replace(/\/+$/, '')}/auth/v1`, getAppBaseUrl()).href,
    headers: { apikey: publishableKey },
    flowType: 'implicit',
    detectSessionInUrl: true,
    autoRefreshToken: false,
    persistSession: false,
  })
}
