import type { Id } from './common.ts'

export interface CurrentUser {
  readonly id: Id
  /** The login e-mail, trimmed and in lower case. */
  readonly username: string
  readonly displayName: string
  readonly demoMode: boolean
}

export interface LoginBody {
  readonly username: string
  readonly password: string
}

export interface RegistrationBody {
  readonly username: string
  readonly displayName: string
  readonly password: string
  readonly emailVerificationCode: string
  readonly termsOfServiceAgreed: boolean
  readonly privacyPolicyAgreed: boolean
  readonly onboarding: RegistrationOnboarding
}

export interface RegistrationOnboarding {
  readonly personalWorkspaceName: string
  readonly createTeamWorkspace: boolean
  readonly teamWorkspaceName: string
  readonly teamXmlEnabled: boolean
}

export interface EmailCodeBody {
  readonly username: string
}

export interface VerifyCodeBody {
  readonly username: string
  readonly emailVerificationCode: string
}

export interface PasswordResetBody {
  readonly username: string
  readonly emailVerificationCode: string
  readonly newPassword: string
}

export interface ProfileBody {
  readonly displayName: string
}

export interface SignupConsentBody {
  readonly termsOfServiceAgreed: boolean
  readonly privacyPolicyAgreed: boolean
}

export interface GoogleSignInBody extends SignupConsentBody {
  readonly deferSignupConsent: boolean
  readonly desktop: boolean
}

/** A sign-in that ended in the browser and goes on in the desktop application. */
export interface DesktopTokenBody {
  readonly token: string
}

export interface HandoffConsumeBody {
  readonly requestId: string
}

export interface HandoffPublishBody extends HandoffConsumeBody, DesktopTokenBody {}

export interface GoogleLoginResult {
  /** Null while the consents are still to be given. */
  readonly user: CurrentUser | null
  readonly consentRequired: boolean
  /** Only for a sign-in on behalf of the desktop application. */
  readonly desktopSocialAuthToken: string | null
}

export interface HandoffAnswer {
  /** Null until a token was published under the request id. */
  readonly token: string | null
}

type EmailCodeRefusal = 'EMAIL_CODE_INVALID' | 'EMAIL_CODE_EXPIRED'

export interface AccountCalls {
  'POST /api/auth/register/email-code': {
    for: 'ANYONE'
    body: EmailCodeBody
    refusals: 'EMAIL_TAKEN'
  }
  'POST /api/auth/register': {
    for: 'ANYONE'
    body: RegistrationBody
    answer: CurrentUser
    refusals: EmailCodeRefusal | 'EMAIL_TAKEN' | 'PASSWORD_TOO_SHORT' | 'NAME_REQUIRED'
  }
  'POST /api/auth/login': {
    for: 'ANYONE'
    body: LoginBody
    answer: CurrentUser
  }
  'GET /api/auth/me': {
    for: 'USER'
    answer: CurrentUser
    /** The session is over: so is refused whatever a signed-in user asks. */
    refusals: 'AUTH_REQUIRED'
  }
  'PATCH /api/auth/me': {
    for: 'USER'
    body: ProfileBody
    answer: CurrentUser
  }
  'POST /api/auth/logout': {
    for: 'ANYONE'
  }
  'POST /api/auth/reset-password/email-code': {
    for: 'ANYONE'
    body: EmailCodeBody
    refusals: 'ACCOUNT_NOT_FOUND'
  }
  'POST /api/auth/reset-password/verify-code': {
    for: 'ANYONE'
    body: VerifyCodeBody
    refusals: EmailCodeRefusal
  }
  'POST /api/auth/reset-password': {
    for: 'ANYONE'
    body: PasswordResetBody
    refusals: EmailCodeRefusal | 'ACCOUNT_NOT_FOUND' | 'PASSWORD_TOO_SHORT'
  }
  /** The hosted service's token travels in the header `Authorization`. */
  'POST /api/auth/google/supabase': {
    for: 'ANYONE'
    body: GoogleSignInBody
    answer: GoogleLoginResult
  }
  'POST /api/auth/google/complete-consent': {
    for: 'ANYONE'
    body: SignupConsentBody
    answer: CurrentUser
  }
  'POST /api/auth/desktop/handoff/publish': {
    for: 'ANYONE'
    body: HandoffPublishBody
  }
  'POST /api/auth/desktop/handoff/consume': {
    for: 'ANYONE'
    body: HandoffConsumeBody
    answer: HandoffAnswer
  }
  'POST /api/auth/desktop/exchange': {
    for: 'ANYONE'
    body: DesktopTokenBody
    answer: CurrentUser
  }
}
