import { useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'

/**
 * The user whose frame stays mounted. When a session ends by itself, unsaved work must outlive the
 * sign-in page that covers it: the same user finds it again, another one drops it.
 */
export function useFrameUser(
  currentUser: CurrentUser | null,
  hasUnsavedWork: boolean,
): CurrentUser | null {
  const [lastUser, setLastUser] = useState(currentUser)
  const frameUser = currentUser ?? (hasUnsavedWork ? lastUser : null)
  if (frameUser !== lastUser) setLastUser(frameUser)
  return frameUser
}
