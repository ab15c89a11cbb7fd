import { showAlert } from '../dialogs/decisionQueue.ts'
import { readCurrentUser, subscribeCurrentUser } from './currentUser.ts'
import { untilSignOut } from './signIn.ts'

/**
 * For work that outlives its page. The signal aborts once the user who began it has signed out, or somebody else has
 * signed in: a session that ends by itself ends no work.
 */
export async function whileSignedIn<Result>(
  work: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const replaced = new AbortController()
  const userId = readCurrentUser()?.id
  const stopFollowingUser = subscribeCurrentUser(() => {
    const user = readCurrentUser()
    if (user && user.id !== userId) replaced.abort()
  })
  try {
    return await work(AbortSignal.any([untilSignOut(), replaced.signal]))
  } finally {
    stopFollowingUser()
  }
}

/** Tells whoever began the work what its page can't show any more: after the end of their session, once they are back. */
export async function alertWhoBegan(signedIn: AbortSignal, message: string): Promise<void> {
  if (await isBackAgain(signedIn)) void showAlert(message)
}

/** Waits below the sign-in page for the same user; false if they won't come back. */
export function isBackAgain(signedIn: AbortSignal): Promise<boolean> {
  return new Promise((resolve) => {
    const look = () => {
      if (!signedIn.aborted && readCurrentUser() === null) return
      stopFollowingUser()
      signedIn.removeEventListener('abort', look)
      resolve(!signedIn.aborted)
    }
    const stopFollowingUser = subscribeCurrentUser(look)
    signedIn.addEventListener('abort', look)
    look()
  })
}
