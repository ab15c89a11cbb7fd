import type { CurrentUser } from '../../../contract/api/account.ts'
import type { DesktopSessionEnd } from '../../../contract/desktop.ts'
import { desktopBridge } from '../desktop.ts'
import { beginSession, changeCurrentUser, type Session, sessionMark } from './currentUser.ts'

let runningSignIns = 0
let sessionClearing: Promise<unknown> = Promise.resolve()
let signOut = new AbortController()

/** Runs a call whose answer is the user who is signed in from then on. */
export async function signInWith(call: () => Promise<CurrentUser>): Promise<CurrentUser> {
  runningSignIns += 1
  try {
    // A clearing that still runs would take the new session's cookie with it.
    await sessionClearing
    const user = await call()
    beginSession(user)
    return user
  } finally {
    runningSignIns -= 1
  }
}

/** Signs out after a 401, unless the call was sent in an earlier session. */
export function endRefusedSession(mark: Session): void {
  if (mark !== sessionMark()) return
  changeCurrentUser(null)
  // The cookie that is there at the end may be the one of the sign-in under way.
  if (runningSignIns === 0) void clearDesktopSession('refused')
}

/** For what a user gives up by signing out, but not when the session ends by itself. */
export function untilSignOut(): AbortSignal {
  return signOut.signal
}

export async function endSession(): Promise<void> {
  signOut.abort()
  signOut = new AbortController()
  changeCurrentUser(null)
  await clearDesktopSession('signed-out')
}

/** Has the desktop host forget the session's cookies. */
function clearDesktopSession(end: DesktopSessionEnd): Promise<unknown> {
  sessionClearing = Promise.allSettled([sessionClearing, desktopBridge()?.clearDesktopSession(end)])
  return sessionClearing
}
