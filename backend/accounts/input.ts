import { z } from 'zod'
import type { SignupConsentBody } from '../../contract/api/account.ts'
import { accountFailure } from './failures.ts'

/** Compared, never stored: what is no address has no account. */
export const username = z
  .string()
  .max(300)
  .transform((text) => text.trim().toLowerCase())

export const password = z.string().max(1024)

export const newPassword = password.transform((text) => {
  if (text.length < 8) throw accountFailure('PASSWORD_TOO_SHORT')
  return text
})

export const consents = {
  termsOfServiceAgreed: z.boolean(),
  privacyPolicyAgreed: z.boolean(),
}

export function requireConsents(given: SignupConsentBody) {
  if (!given.termsOfServiceAgreed) throw accountFailure('TERMS_REQUIRED')
  if (!given.privacyPolicyAgreed) throw accountFailure('PRIVACY_REQUIRED')
}
