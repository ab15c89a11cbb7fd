/*
 * Submits a Git request, then polls the workspace's summary until the watched connection's latest
 * job has landed or cannot land any more. Control runs from waitForGitSync through pollUntilLanded
 * to readPatiently, which forgives short failures, while hasLanded judges each answer. One abort
 * signal, joined from the session and a time limit, reaches every pause and read. After a landing
 * the read cache is dropped and the change announced before the lists are fetched afresh.
 */
import type { Id } from '../../../contract/api/common.ts'
import type { GitAutomationSummary, GitSyncConnection } from '../../../contract/api/git.ts'
import { listCategories } from '../../core/api/categories.ts'
import { listDocuments } from '../../core/api/documents.ts'
import { dispatchWorkspaceDocumentsUpdated } from '../../core/events/workspaceEvents.ts'
import { ApiError } from '../../core/http/apiError.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { trackRequest } from '../../core/http/requestActivity.ts'
import { translate } from '../../core/language/translate.ts'
import { isBackAgain, whileSignedIn } from '../../core/session/whileSignedIn.ts'
import { pause } from '../pause.ts'
import { isGitConnectionCategoryMissing } from './connectionFacts.ts'

interface GitSyncWait {
  readonly workspaceId: Id
  /** Picks the watched connection. */
  readonly matches: (connection: GitSyncConnection) => boolean
  /** Sends the request that makes the job. */
  readonly submit: () => Promise<void>
  readonly readSummary: (signal: AbortSignal) => Promise<GitAutomationSummary>
}

const POLL_INTERVAL_MS = 1500
/**
 * Covers the submit as well, since the timer starts before it. With answers that take no time it
 * allows 600000 / 1500 = 400 reads.
 */
const TIME_LIMIT_MS = 600_000
/**
 * Counts failures in a row within one poll; a successful read starts the next poll at attempt 1
 * again.
 */
const MOST_FAILED_READS = 3

/** Ends when the job has landed, whether or not the page is still there; fails when it can't. */
export function waitForGitSync(wait: GitSyncWait): Promise<void> {
  return whileSignedIn(async (signedIn) => {
    const late = new AbortController()
    // Whichever side aborts first supplies the reason that throwIfAborted later throws: the
    // session's own, or notConfirmed() for the time limit.
    const signal = AbortSignal.any([signedIn, late.signal])
    const timer = setTimeout(() => late.abort(notConfirmed()), TIME_LIMIT_MS)
    try {
      await trackRequest(
        async () => {
          // It gets no signal, so an abort meanwhile takes effect only once it settles. A
          // rejection here ends the wait without a retry.
          await wait.submit()
          await pollUntilLanded(wait, signal)
          announceChangedDocuments(wait.workspaceId)
          // The job has landed, whatever becomes of these.
          await Promise.allSettled([
            listCategories(wait.workspaceId, { fresh: true, signal }),
            listDocuments(wait.workspaceId, undefined, { fresh: true, signal }),
          ])
        },
        {
          label: translate('Git 문서를 반영하고 있어요'),
          detail: translate('모든 문서가 준비될 때까지 기다려 주세요.'),
        },
      )
    } finally {
      clearTimeout(timer)
    }
  })
}

export function announceChangedDocuments(workspaceId: Id): void {
  // The cache goes first; otherwise a listener that reads again on the event could be served
  // entries from before the landing.
  invalidateApiReadCache(workspaceId)
  dispatchWorkspaceDocumentsUpdated(workspaceId)
}

async function pollUntilLanded(wait: GitSyncWait, signal: AbortSignal): Promise<void> {
  // Tells a connection that has not shown up yet, which is waited for, from one that was there and
  // has gone, which ends the wait.
  let wasSeen = false
  for (;;) {
    const connection = (await readPatiently(wait, signal)).connections.find(wait.matches)
    if (connection && hasLanded(connection)) return
    if (connection) wasSeen = true
    else if (wasSeen) throw new Error(translate('Git 연결이 해제되어 문서 반영을 중단했습니다.'))
    await pause(POLL_INTERVAL_MS, signal)
  }
}

async function readPatiently({ readSummary }: GitSyncWait, signal: AbortSignal) {
  for (let attempt = 1; ; attempt += 1) {
    // The job goes on without a session.
    await isBackAgain(signal)
    try {
      signal.throwIfAborted()
      return await readSummary(signal)
    } catch (failure) {
      // An abort must surface as its own reason, not be counted as a lost read and retried.
      signal.throwIfAborted()
      // A refusal will not change by asking again, so it skips the remaining attempts.
      if (failure instanceof ApiError && failure.status === 403) throw failure
      if (attempt === MOST_FAILED_READS) throw notConfirmed()
    }
    await pause(POLL_INTERVAL_MS, signal)
  }
}

/** Throws when it never will. */
function hasLanded(connection: GitSyncConnection): boolean {
  if (isGitConnectionCategoryMissing(connection)) {
    throw new Error(
      translate(
        '연결된 카테고리가 삭제되어 동기화가 중지되었습니다. 문서 카테고리를 다시 연결해 주세요.',
      ),
    )
  }
  // Without a job yet both are undefined, which falls through to false and keeps the polling
  // going.
  const { status, message } = connection.latestJob ?? {}
  if (status === 'FAILED' || status === 'CANCELED') {
    throw new Error(
      translate(
        message || 'Git 문서를 반영하지 못했습니다. 연결 상태를 확인한 뒤 재시도해 주세요.',
      ),
    )
  }
  // A finished job on a connection that is not automated does not count; such a wait runs into the
  // time limit.
  return connection.automated && (status === 'DONE' || status === 'NO_CHANGE')
}

function notConfirmed(): Error {
  return new Error(
    translate(
      '문서 반영 상태를 확인하지 못했습니다. Git 연결 화면에서 동기화 상태를 확인해 주세요.',
    ),
  )
}
