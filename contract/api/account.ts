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
