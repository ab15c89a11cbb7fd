/*
 * Drives waitForGitSync through scripted summary reads on fake timers, with the backend stubbed.
 * The wait helper turns each run into one line of text that carries the number of reads, so a
 * pattern can check both how the wait ended and how long it polled. The table covers landing, lost
 * reads and jobs that fail; the last two tests change the session while a wait is under way.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GitAutomationSummary } from '../../../contract/api/git.ts'
import { WORKSPACE_DOCUMENTS_UPDATED_EVENT } from '../../core/events/workspaceEvents.ts'
import { ApiError } from '../../core/http/apiError.ts'
import { changeCurrentUser } from '../../core/session/currentUser.ts'
import { endSession } from '../../core/session/signIn.ts'
import { aUser } from '../../core/testing/records.ts'
import { stubBackend } from '../../core/testing/stubBackend.ts'
import { aConnection, aSummary } from './testing.ts'
import { waitForGitSync } from './waitForSync.ts'

type Answer = GitAutomationSummary | Error

const job = (...facts: Parameters<typeof aConnection>) => aSummary(aConnection(...facts))
const lost = new Error('no network')

beforeEach(() => {
  vi.useFakeTimers()
  changeCurrentUser(aUser())
  // It knows no lists, so their reads after a landing fail.
  stubBackend({})
})
afterEach(() => vi.useRealTimers())

/** The last answer repeats. */
function wait(answers: readonly Answer[]) {
  // Ends up in the outcome text, so a pattern such as "after 3" also proves that no further read
  // was made.
  let reads = 0
  return waitForGitSync({
    workspaceId: 7,
    matches: ({ id }) => id === 5,
    submit: async () => {},
    readSummary: async () => {
      const answer = answers[reads++] ?? answers.at(-1)
      // An Error in the script makes that read reject, which is how lost reads and refusals are
      // played.
      if (!answer || answer instanceof Error) throw answer
      return answer
    },
  }).then(
    () => `landed after ${reads}`,
    ({ name, message }: Error) => `${name} after ${reads}: ${message}`,
  )
}

// Two lost reads are forgiven each time because a good answer starts the count again; a third in a
// row ends the wait. Without automation even a DONE job does not land, so reads go on at 0, 1500,
// up to 598500 ms: 400 of them before the limit of 600000 ms.
test.each<[string, Answer[], RegExp]>([
  ['nothing to change', [job('NO_CHANGE')], /^landed after 1/],
  ['a late job', [aSummary(), job('RUNNING'), job('SUPERSEDED'), job('DONE')], /^landed after 4/],
  ['two lost reads, twice', [lost, lost, job('WAITING'), lost, lost, job('DONE')], /^landed/],
  ['three lost reads', [lost], /after 3: 문서 반영 상태를 확인하지/],
  ['a refusal', [new ApiError('no', 403, '')], /^ApiError after 1/],
  ['a disconnect', [job('RUNNING'), aSummary()], /연결이 해제되어/],
  ['a deleted category', [job('DONE', { categoryMissing: true })], /카테고리가 삭제되어/],
  ['a failed job', [job('FAILED', { message: 'why' })], /: why$/],
  ['a job ended without a word', [job('CANCELED')], /반영하지 못했습니다/],
  ['no automation', [job('DONE', { automated: false })], /after 400: 문서 반영 상태를 확인하지/],
])('a wait that meets %s', async (_, answers, expected) => {
  const onUpdated = vi.fn()
  window.addEventListener(WORKSPACE_DOCUMENTS_UPDATED_EVENT, onUpdated)
  const outcome = wait(answers)
  await vi.runAllTimersAsync()
  window.removeEventListener(WORKSPACE_DOCUMENTS_UPDATED_EVENT, onUpdated)
  expect(await outcome).toMatch(expected)
  // Listeners hear of changed documents once after a landing and not at all after a failure.
  expect(onUpdated).toHaveBeenCalledTimes((await outcome).startsWith('landed') ? 1 : 0)
})

test('the end of the session is no failure: the same user hears what became of the job', async () => {
  const outcome = wait([
    job('RUNNING'),
    new ApiError('over', 401, '', 'AUTH_REQUIRED'),
    job('FAILED', { message: 'why' }),
  ])
  // Enough for the first read to answer, and short of the 1500 ms pause, so the session ends
  // between two reads.
  await vi.advanceTimersByTimeAsync(100)
  changeCurrentUser(null)
  await vi.advanceTimersByTimeAsync(60_000)
  changeCurrentUser(aUser())
  await vi.runAllTimersAsync()
  // The 401 counts as one failed read, unlike a 403, so the third read still brings the job's own
  // message.
  expect(await outcome).toBe('Error after 3: why')
})

test('a sign-out ends it at once, as an abort', async () => {
  const outcome = wait([job('RUNNING')])
  await vi.advanceTimersByTimeAsync(100)
  void endSession()
  expect(await outcome).toMatch(/^AbortError after 1/)
})
