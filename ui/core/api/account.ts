import type {
  CurrentUser,
  EmailCodeBody,
  GoogleLoginResult,
  GoogleSignInBody,
  HandoffAnswer,
  LoginBody,
  PasswordResetBody,
  ProfileBody,
  RegistrationBody,
  SignupConsentBody,
  VerifyCodeBody,
} from '../../../contract/api/account.ts'
import { request } from '../http/request.ts'
import { changeCurrentUser, endSession, signInWith } from '../session/signIn.ts'
import { write } from './write.ts'

export function login(credentials: LoginBody): Promise<CurrentUser> {
  return signInWith(() => write('POST', '/api/auth/login', credentials))
}

export function register(registration: RegistrationBody): Promise<CurrentUser> {
  return signInWith(() => write('POST', '/api/auth/register', registration))
}

/** Fails with the status 409 when the address is registered already. */
export function requestRegistrationEmailVerificationCode(record: EmailCodeBody): Promise<void> {
  return write('POST', '/api/auth/register/email-code', record)
}

/** Hands in the hosted service's token. The caller decides what becomes of the result. */
export function completeSupabaseGoogleLogin(
  accessToken: string,
  record: GoogleSignInBody,
): Promise<GoogleLoginResult> {
  return write('POST', '/api/auth/google/supabase', record, {
    headers: { Authorization: `Bearer ${accessToken}` },
  })
}

export function completeGoogleSocialSignupConsent(
  consent: SignupConsentBody,
): Promise<CurrentUser> {
  return signInWith(() => write('POST', '/api/auth/google/complete-consent', consent))
}

export function completeNaverSocialSignupConsent(consent: SignupConsentBody): Promise<CurrentUser> {
  return signInWith(() => write('POST', '/api/auth/naver/complete-consent', consent))
}

export function exchangeDesktopSocialAuthToken(token: string): Promise<CurrentUser> {
  return signInWith(() => write('POST', '/api/auth/desktop/exchange', { token }))
}

export function publishDesktopSocialAuthHandoff(requestId: string, token: string): Promise<void> {
  return write('POST', '/api/auth/desktop/handoff/publish', { requestId, token })
}

export function consumeDesktopSocialAuthHandoff(requestId: string): Promise<HandoffAnswer> {
  return write('POST', '/api/auth/desktop/handoff/consume', { requestId })
}

export function requestPasswordResetEmailVerificationCode(record: EmailCodeBody): Promise<void> {
  return write('POST', '/api/auth/reset-password/email-code', record)
}

export function verifyPasswordResetEmailVerificationCode(record: VerifyCodeBody): Promise<void> {
  return write('POST', '/api/auth/reset-password/verify-code', record)
}

export function resetPassword(record: PasswordResetBody): Promise<void> {
  return write('POST', '/api/auth/reset-password', record)
}

export function getCurrentUser(): Promise<CurrentUser> {
  return request('/api/auth/me')
}

export async function updateCurrentUserProfile(record: ProfileBody): Promise<CurrentUser> {
  const user = await write<CurrentUser>('PATCH', '/api/auth/me', record)
  changeCurrentUser(user)
  return user
}

/** Signs out here even when the backend cannot be told; the call then fails afterwards. */
export async function logout(): Promise<void> {
  try {
    await write('POST', '/api/auth/logout')
  } finally {
    await endSession()
  }
}
