import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getCurrentUser, logout } from '../../core/api/account.ts'
import { isApiRefusal } from '../../core/http/apiError.ts'
import { changeCurrentUser, readCurrentUser, sessionMark } from '../../core/session/currentUser.ts'

const REFRESH_PAUSE_MS = 5000

interface SessionCheckOptions {
  /** The demo's user never reaches the backend. */
  readonly isDemoMode: boolean
  readonly allowsDemoUser: boolean
  /** True right after the tools window closed: that return of the focus is no news. */
  readonly shouldSkipRefresh: () => boolean
}

/** Asks the backend who is signed in: at the start, when the user comes back to the window, and by `check`. */
export function useSessionCheck(options: SessionCheckOptions) {
  const { isDemoMode, allowsDemoUser } = options
  const [hasRestoredSession, setHasRestoredSession] = useState(isDemoMode)
  const lastCheck = useRef({ isRunning: false, at: 0 })

  useEffect(() => {
    if (isDemoMode) return
    lastCheck.current = { isRunning: true, at: Date.now() }
    void restoreSession(allowsDemoUser).finally(() => {
      lastCheck.current = { isRunning: false, at: Date.now() }
      setHasRestoredSession(true)
    })
  }, [isDemoMode, allowsDemoUser])

  const check = async () => {
    const user = readCurrentUser()
    if (!user || user.demoMode || lastCheck.current.isRunning) return
    lastCheck.current = { isRunning: true, at: Date.now() }
    const mark = sessionMark()
    try {
      const confirmed = await getCurrentUser()
      if (mark === sessionMark()) changeCurrentUser(confirmed)
    } catch {
      // A session that has ended is over by now; anything else is tried again next time.
    } finally {
      lastCheck.current.isRunning = false
    }
  }
  const refresh = useEffectEvent(async () => {
    if (document.visibilityState === 'hidden' || !hasRestoredSession) return
    if (options.shouldSkipRefresh()) return
    if (Date.now() - lastCheck.current.at >= REFRESH_PAUSE_MS) await check()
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

  /** `hasRestoredSession` is true once the first question is settled. */
  return { hasRestoredSession, check }
}

async function restoreSession(allowsDemoUser: boolean): Promise<void> {
  const mark = sessionMark()
  try {
    const confirmed = await getCurrentUser()
    if (mark !== sessionMark()) return
    if (confirmed.demoMode && !allowsDemoUser) await logout().catch(() => undefined)
    else changeCurrentUser(confirmed)
  } catch (failure) {
    if (mark === sessionMark() && isApiRefusal(failure)) changeCurrentUser(null)
  }
}
