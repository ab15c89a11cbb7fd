import type { SocialProvider } from '../../core/session/socialProviders.ts'
import { readStoredJson, writeStoredJson, writeStoredText } from '../../core/storage.ts'

/** A social sign-in that began on an invitation, which is accepted once the user is back. */
export interface PendingInvitationSocialAuth {
  readonly provider: SocialProvider
  /** The token of the invitation's address. */
  readonly token: string
  readonly startedAt: number
}

const STORAGE_KEY = 'quorvane.pendingInvitationSocialAuth'
const VALID_FOR_MS = 10 * 60_000

export function storePendingInvitationSocialAuth(provider: SocialProvider, token: string): void {
  const pending: PendingInvitationSocialAuth = { provider, token, startedAt: Date.now() }
  writeStoredJson(STORAGE_KEY, pending, 'session')
}

export function readPendingInvitationSocialAuth(): PendingInvitationSocialAuth | null {
  const pending = readStoredJson(STORAGE_KEY, 'session')
  if (isPending(pending) && Date.now() - pending.startedAt <= VALID_FOR_MS) return pending
  clearPendingInvitationSocialAuth()
  return null
}

export function clearPendingInvitationSocialAuth(): void {
  writeStoredText(STORAGE_KEY, null, 'session')
}

function isPending(value: unknown): value is PendingInvitationSocialAuth {
  if (typeof value !== 'object' || value === null) return false
  const { provider, token, startedAt } = value as Partial<PendingInvitationSocialAuth>
  return (
    (provider === 'google' || provider === 'naver') &&
    typeof token === 'string' &&
    token !== '' &&
    typeof startedAt === 'number'
  )
}
