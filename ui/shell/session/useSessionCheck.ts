import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import { getCurrentUser, logout } from '../../core/api/account.ts'
import { ApiError } from '../../core/http/apiError.ts'
import { createDemoUser } from '../../core/http/demoLayer.ts'
import { sessionMark } from '../../core/session/signIn.ts'
import {
  getStoredCurrentUser,
  refreshApiReadCacheIdentity,
  setStoredCurrentUser,
} from '../../core/session/storedUser.ts'

const REFRESH_PAUSE_MS = 5000

interface SessionCheckOptions {
  /** The demo's user never reaches the backend. */
  readonly isDemoMode: boolean
  readonly allowsDemoUser: boolean
  readonly readUser: () => CurrentUser | null
  readonly onConfirmed: (user: CurrentUser) => void
  /** Nobody is signed in. `hasEnded`: the stored user's session is over. */
  readonly onRefused: (hasEnded: boolean) => void
  /** True right after the tools window closed: that return of the focus is no news. */
  readonly shouldSkipRefresh: () => boolean
}

/**
 * Asks the backend who is signed in: at the start, and when the user comes back to the window.
 * True once the first question is settled.
 */
export function useSessionCheck(options: SessionCheckOptions): boolean {
  const { isDemoMode, allowsDemoUser } = options
  const [hasRestoredSession, setHasRestoredSession] = useState(false)
  const lastCheck = useRef({ isRunning: false, at: 0 })

  const restore = useEffectEvent(async (isCurrent: () => boolean, allowsDemoUser: boolean) => {
    const storedUser = getStoredCurrentUser()
    const mark = sessionMark()
    // Somebody who signed in meanwhile is not meant by the answer.
    const isOutdated = () => !isCurrent() || mark !== sessionMark()
    try {
      const confirmed = await getCurrentUser()
      if (isOutdated()) return
      if (confirmed.demoMode && !allowsDemoUser) {
        await logout().catch(() => undefined)
        options.onRefused(false)
        return
      }
      setStoredCurrentUser(confirmed)
      options.onConfirmed(confirmed)
    } catch (failure) {
      if (isOutdated() || (storedUser && gotNoAnswer(failure))) return
      setStoredCurrentUser(null)
      options.onRefused(storedUser !== null)
    }
  })
  useEffect(() => {
    if (isDemoMode) {
      refreshApiReadCacheIdentity(createDemoUser())
      setHasRestoredSession(true)
      return () => refreshApiReadCacheIdentity()
    }
    let isCurrent = true
    lastCheck.current = { isRunning: true, at: Date.now() }
    void restore(() => isCurrent, allowsDemoUser).finally(() => {
      lastCheck.current = { isRunning: false, at: Date.now() }
      if (isCurrent) setHasRestoredSession(true)
    })
    return () => {
      isCurrent = false
    }
  }, [isDemoMode, allowsDemoUser])

  const refresh = useEffectEvent(async () => {
    if (document.visibilityState === 'hidden' || !hasRestoredSession) return
    if (options.shouldSkipRefresh() || !isRealUser(options.readUser())) return
    const { isRunning, at } = lastCheck.current
    if (isRunning || Date.now() - at < REFRESH_PAUSE_MS) return
    lastCheck.current = { isRunning: true, at: Date.now() }
    const mark = sessionMark()
    try {
      const confirmed = await getCurrentUser()
      if (!isRealUser(options.readUser()) || mark !== sessionMark()) return
      setStoredCurrentUser(confirmed)
      options.onConfirmed(confirmed)
    } catch {
      // A session that has ended arrives as an event; anything else is tried again next time.
    } finally {
      lastCheck.current.isRunning = false
    }
  })
  useEffect(() => {
    if (isDemoMode) return
    const onReturn = () => void refresh()
    window.addEventListener('focus', onReturn)
    document.addEventListener('visibilitychange', onReturn)
    return () => {
      window.removeEventListener('focus', onReturn)
      document.removeEventListener('visibilitychange', onReturn)
    }
  }, [isDemoMode])

  return hasRestoredSession
}

function isRealUser(user: CurrentUser | null): boolean {
  return user !== null && !user.demoMode
}

/** The backend could not be asked: nobody has been refused. */
function gotNoAnswer(failure: unknown): boolean {
  return failure instanceof ApiError
    ? failure.status === 0
    : failure instanceof Error && failure.name === 'TimeoutError'
}
