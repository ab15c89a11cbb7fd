import { readCurrentUser, subscribeCurrentUser } from './currentUser.ts'

/** For work that outlives its page: the signal aborts once the user who began it has signed out. */
export async function whileSignedIn<Result>(
  work: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const leaving = new AbortController()
  const userId = readCurrentUser()?.id
  const stopFollowingUser = subscribeCurrentUser(() => {
    if (readCurrentUser()?.id !== userId) leaving.abort()
  })
  try {
    return await work(leaving.signal)
  } finally {
    stopFollowingUser()
  }
}
