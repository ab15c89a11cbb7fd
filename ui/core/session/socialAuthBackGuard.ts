import { isPlainRecord } from '../isPlainRecord.ts'
import { readStoredJson, writeStoredJson, writeStoredText } from '../storage.ts'
import type { SocialProvider } from './socialProviders.ts'

interface SocialAuthBackGuard {
  readonly provider: SocialProvider
  readonly startedAt: number
}

const SOCIAL_AUTH_BACK_GUARD_STORAGE_KEY = 'quorvane.pendingSocialAuthBackGuard'
const VALID_FOR_MS = 10 * 60_000

/** Notes that the page leaves for a provider, so that "back" does not lead there afterwards. */
export function markSocialAuthBackGuard(provider: SocialProvider): void {
  const guard: SocialAuthBackGuard = { provider, startedAt: Date.now() }
  writeStoredJson(SOCIAL_AUTH_BACK_GUARD_STORAGE_KEY, guard, 'session')
}

/** Whether the user has just come back from a provider; true only once. */
export function consumePendingSocialAuthBackGuard(): boolean {
  const guard = readStoredJson(SOCIAL_AUTH_BACK_GUARD_STORAGE_KEY, 'session')
  writeStoredText(SOCIAL_AUTH_BACK_GUARD_STORAGE_KEY, null, 'session')
  return isGuard(guard) && Date.now() - guard.startedAt <= VALID_FOR_MS
}

function isGuard(value: unknown): value is SocialAuthBackGuard {
  return (
    isPlainRecord(value) &&
    (value.provider === 'google' || value.provider === 'naver') &&
    typeof value.startedAt === 'number'
  )
}
