import type { Id } from '../../../../contract/api/common.ts'
import { getGitAuthorizationStatus } from '../../../core/api/git.ts'
import { translate } from '../../../core/language/translate.ts'
import { pause } from '../../pause.ts'

const FIRST_READ_MS = 1000
const READ_INTERVAL_MS = 1800
const TIME_LIMIT_MS = 600_000

/** Waits for the user's consent in the browser, and gives the id of the authorised repository. */
export async function waitForAuthorization(
  workspaceId: Id,
  attemptId: string,
  signal: AbortSignal,
): Promise<Id | undefined> {
  const deadline = Date.now() + TIME_LIMIT_MS
  await pause(FIRST_READ_MS, signal)
  for (;;) {
    const state = await getGitAuthorizationStatus(workspaceId, attemptId, signal)
    if (state.status === 'CONNECTED') return state.authorizationId
    if (state.status === 'FAILED' || state.status === 'EXPIRED' || Date.now() > deadline) {
      throw new Error(
        translate('Git 인증을 완료하지 못했습니다. 저장소 권한을 확인하고 다시 시도해 주세요.'),
      )
    }
    await pause(READ_INTERVAL_MS, signal)
  }
}
