import { useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'

/**
 * The user whose frame stays mounted. When a session ends by itself, unsaved work must outlive the
 * sign-in page that covers it: the same user finds it again, another one drops it. Whoever signs out
 * has given it up: `drop`.
 */
export function useFrameUser(
  currentUser: CurrentUser | null,
  hasUnsavedWork: boolean,
): readonly [user: CurrentUser | null, drop: () => void] {
  const [lastUser, setLastUser] = useState(currentUser)
  const frameUser = currentUser ?? (hasUnsavedWork ? lastUser : null)
  if (frameUser !== lastUser) setLastUser(frameUser)
  return [frameUser, () => setLastUser(null)]
}
