import type { CurrentUser } from '../../../contract/api/account.ts'
import { ANONYMOUS, apiReadCache } from '../http/readCache.ts'
import { isPlainRecord } from '../isPlainRecord.ts'
import { readStoredJson, readStoredText, writeStoredJson, writeStoredText } from '../storage.ts'

export const CURRENT_USER_STORAGE_KEY = 'lumidrift-current-user'

/** Raised on the window whenever somebody signs in or out here; its detail is the user or null. */
export const AUTH_STATE_CHANGED_EVENT = 'lumidrift:auth-state-changed'

declare global {
  interface WindowEventMap {
    [AUTH_STATE_CHANGED_EVENT]: CustomEvent<CurrentUser | null>
  }
}

/** The signed-in user as this browser remembers it; the demo's user is never stored. */
export function getStoredCurrentUser(): CurrentUser | null {
  const user = parseUser(readStoredJson(CURRENT_USER_STORAGE_KEY))
  if (!user && readStoredText(CURRENT_USER_STORAGE_KEY) !== null) {
    writeStoredText(CURRENT_USER_STORAGE_KEY, null)
  }
  return user
}

export function setStoredCurrentUser(user: CurrentUser | null): void {
  refreshApiReadCacheIdentity(user)
  if (user && !user.demoMode) writeStoredJson(CURRENT_USER_STORAGE_KEY, user)
  else writeStoredText(CURRENT_USER_STORAGE_KEY, null)
}

export function dispatchAuthStateChanged(user: CurrentUser | null): void {
  window.dispatchEvent(new CustomEvent(AUTH_STATE_CHANGED_EVENT, { detail: user }))
}

/** Ties the read cache to the user, so that nobody is shown another one's answers. */
export function refreshApiReadCacheIdentity(
  user: CurrentUser | null = getStoredCurrentUser(),
): void {
  apiReadCache.setIdentity(
    // The same user gives the same text, whether read from the server or from storage.
    user ? JSON.stringify([Number(user.id), Boolean(user.demoMode)]) : ANONYMOUS,
  )
}

function parseUser(stored: unknown): CurrentUser | null {
  if (!isPlainRecord(stored)) return null
  const { id, username, displayName, demoMode } = stored
  if (!id || !Number.isFinite(Number(id)) || demoMode === true) return null
  return {
    id: Number(id),
    username: typeof username === 'string' ? username : '',
    displayName: typeof displayName === 'string' ? displayName : '',
    demoMode: false,
  }
}

if (typeof window !== 'undefined') {
  refreshApiReadCacheIdentity()
  // Another window signed in or out; a null key stands for cleared storage.
  window.addEventListener('storage', ({ key }) => {
    if (key === CURRENT_USER_STORAGE_KEY || key === null) refreshApiReadCacheIdentity()
  })
}
