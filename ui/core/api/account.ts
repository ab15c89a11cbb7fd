import type {
  CurrentUser,
  EmailCodeBody,
  GoogleSignInBody,
  LoginBody,
  PasswordResetBody,
  ProfileBody,
  RegistrationBody,
  SignupConsentBody,
  VerifyCodeBody,
} from '../../../contract/api/account.ts'
import { DEMO_PATH } from '../../../contract/routes/paths.ts'
import { call } from '../http/call.ts'
import { createDemoUser, isDemo, loadDemoLayer, resetDemoStore } from '../http/demoLayer.ts'
import { invalidateApiReadCache } from '../http/readCache.ts'
import { pushLocation } from '../routes/history.ts'
import { beginSession, changeCurrentUser } from '../session/currentUser.ts'
import { endSession, signInWith } from '../session/signIn.ts'

export function login(body: LoginBody) {
  return signInWith(() => call('POST /api/auth/login', { body }))
}

/** Enters the web demo, which answers in this page: the backend never hears of it. */
export async function demoLogin(): Promise<CurrentUser> {
  if (!isDemo()) pushLocation(DEMO_PATH)
  await loadDemoLayer()
  resetDemoStore()
  // Whoever was in the demo before has answers of it.
  invalidateApiReadCache()
  const user = createDemoUser()
  beginSession(user)
  return user
}

export function register(body: RegistrationBody) {
  return signInWith(() => call('POST /api/auth/register', { body }))
}

export function requestRegistrationEmailVerificationCode(body: EmailCodeBody) {
  return call('POST /api/auth/register/email-code', { body })
}

/** Hands in the hosted service's token. The caller decides what becomes of the result. */
export function completeSupabaseGoogleLogin(accessToken: string, body: GoogleSignInBody) {
  const headers = { Authorization: `Bearer ${accessToken}` }
  return call('POST /api/auth/google/supabase', { body }, { headers })
}

export function completeGoogleSocialSignupConsent(body: SignupConsentBody) {
  return signInWith(() => call('POST /api/auth/google/complete-consent', { body }))
}

export function completeNaverSocialSignupConsent(body: SignupConsentBody) {
  return signInWith(() => call('POST /api/auth/naver/complete-consent', { body }))
}

export function exchangeDesktopSocialAuthToken(token: string) {
  return signInWith(() => call('POST /api/auth/desktop/exchange', { body: { token } }))
}

export function publishDesktopSocialAuthHandoff(requestId: string, token: string) {
  return call('POST /api/auth/desktop/handoff/publish', { body: { requestId, token } })
}

export function consumeDesktopSocialAuthHandoff(requestId: string) {
  return call('POST /api/auth/desktop/handoff/consume', { body: { requestId } })
}

export function requestPasswordResetEmailVerificationCode(body: EmailCodeBody) {
  return call('POST /api/auth/reset-password/email-code', { body })
}

export function verifyPasswordResetEmailVerificationCode(body: VerifyCodeBody) {
  return call('POST /api/auth/reset-password/verify-code', { body })
}

export function resetPassword(body: PasswordResetBody) {
  return call('POST /api/auth/reset-password', { body })
}

export function getCurrentUser() {
  return call('GET /api/auth/me', {})
}

export async function updateCurrentUserProfile(body: ProfileBody) {
  const user = await call('PATCH /api/auth/me', { body })
  changeCurrentUser(user)
  return user
}

/** Until then the documents stay on the screen. */
const LONGEST_SIGN_OUT_MS = 5000

/** Signs out here even when the backend cannot be told; the call then fails afterwards. */
export async function logout(): Promise<void> {
  try {
    await call('POST /api/auth/logout', {}, { signal: AbortSignal.timeout(LONGEST_SIGN_OUT_MS) })
  } finally {
    await endSession()
  }
}
