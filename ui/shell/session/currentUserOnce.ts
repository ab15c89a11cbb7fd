import type { CurrentUser } from '../../../contract/api/account.ts'
import { getCurrentUser } from '../../core/api/account.ts'

let running: Promise<CurrentUser> | null = null

/** Asks the backend who is signed in; callers of the same moment share one request. */
export function getCurrentUserOnce(): Promise<CurrentUser> {
  running ??= getCurrentUser().finally(() => {
    running = null
  })
  return running
}
