import type { CurrentUser } from '../../../contract/api/account.ts'
import { apiReadCache } from '../http/readCache.ts'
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

/** Another object after every sign-in and every change of the user. */
export interface Session {
  readonly user: CurrentUser | null
}

/** Who is signed in. Storage only keeps it for the next start and tells the other windows. */
let session: Session = { user: null }

export function readCurrentUser(): CurrentUser | null {
  return session.user
}

/** To be compared before and after waiting: an answer from another session says nothing of this one. */
export function sessionMark(): Session {
  return session
}

/** The callback runs after every change, also of another window; the returned function ends that. */
export function subscribeCurrentUser(onChange: () => void): () => void {
  window.addEventListener(AUTH_STATE_CHANGED_EVENT, onChange)
  // This module was the first to listen, so the user has changed by then.
  window.addEventListener('storage', onChange)
  return () => {
    window.removeEventListener(AUTH_STATE_CHANGED_EVENT, onChange)
    window.removeEventListener('storage', onChange)
  }
}

/** Another session from now on, even when the same user signs in again; null is nobody's. */
export function beginSession(user: CurrentUser | null): void {
  take(user)
  if (user && !user.demoMode) writeStoredJson(CURRENT_USER_STORAGE_KEY, user)
  else writeStoredText(CURRENT_USER_STORAGE_KEY, null)
  window.dispatchEvent(new CustomEvent(AUTH_STATE_CHANGED_EVENT, { detail: session.user }))
}

/** What the backend says about the user, which may be nothing new; null signs out. */
export function changeCurrentUser(user: CurrentUser | null): void {
  if (!isSameRecord(session.user, user)) beginSession(user)
}

/** The web demo has a user of its own, who is never stored. The returned function ends that. */
export function beginDemoSession(demoUser: CurrentUser): () => void {
  take(demoUser)
  return () => take(readStoredUser())
}

/** The only place where the user changes. No kept or awaited answer outlives the one it was for. */
function take(user: CurrentUser | null): void {
  const former = session.user
  // An equal user stays the same record: everything that hangs on it would restart otherwise.
  session = { user: isSameRecord(former, user) ? former : user }
  if (former?.id !== user?.id || former?.demoMode !== user?.demoMode) {
    apiReadCache.changeOwner(user !== null)
  }
}

function isSameRecord(one: CurrentUser | null, other: CurrentUser | null): boolean {
  return (
    one?.id === other?.id &&
    one?.username === other?.username &&
    one?.displayName === other?.displayName &&
    one?.demoMode === other?.demoMode
  )
}

function readStoredUser(): CurrentUser | null {
  const user = parseUser(readStoredJson(CURRENT_USER_STORAGE_KEY))
  if (!user && readStoredText(CURRENT_USER_STORAGE_KEY) !== null) {
    writeStoredText(CURRENT_USER_STORAGE_KEY, null)
  }
  return user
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
  take(readStoredUser())
  window.addEventListener('storage', ({ key }) => {
    // No key: the whole storage was cleared.
    const isOurs = key === CURRENT_USER_STORAGE_KEY || key === null
    if (isOurs && !session.user?.demoMode) take(readStoredUser())
  })
}
