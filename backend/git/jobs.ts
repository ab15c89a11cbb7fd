import type { Id } from '../../contract/api/common.ts'
import type { GitSyncJobStatus } from '../../contract/api/git.ts'
import { recordActivity } from '../activities/rules.ts'
import { type Change, changeData } from '../base/change.ts'
import { Failure, failure } from '../base/errors.ts'
import type { Services } from '../base/services.ts'
import { fill } from '../base/text.ts'
import type { Reader } from '../database/database.ts'
import { type Applied, applyPlan, MOST_NAMED } from './apply.ts'
import { gitFailure } from './failures.ts'
import { planChanges } from './plan.ts'
import {
  type Connection,
  findConnection,
  jobAwaitingAi,
  type OpenJob,
  repeatsLastJob,
} from './queries.ts'
import { Repository } from './repositories.ts'
import {
  findEarlierOperations,
  readEarlierText,
  readSpecificationAt,
  readyToStore,
} from './specification.ts'

type Target = Pick<Connection, 'id' | 'workspaceId' | 'documentSource'>

export function addJob(change: Change, connection: Target, commitSha: string) {
  if (jobAwaitingAi(change.database, connection.id)?.commitSha === commitSha) return
  const status = connection.documentSource === 'OPENAPI' ? 'WAITING' : 'AWAITING_AI'
  insertJob(change, connection.id, commitSha, status)
  if (status === 'WAITING') change.send.jobWaits()
  else change.send.toTeam('team-workflow-updated', { workspaceId: connection.workspaceId })
}

/** What Git calls the commit of a branch that is gone. */
export const NO_COMMIT = '0'.repeat(40)

/** Nothing is left to read; the next head of the branch, whatever it is, makes the next job. */
export function addJobOfLostBranch(change: Change, connectionId: Id) {
  const connection = findConnection(change.database, connectionId)
  if (!connection) return
  const id = insertJob(change, connectionId, NO_COMMIT, 'RUNNING')
  endFailed(change, { connection, job: { id } }, gitFailure('GIT_BRANCH_UNAVAILABLE').message)
}

/** Only the newest commit counts: it takes the place of one that still waits. */
function insertJob(
  { database, now }: Change,
  connectionId: Id,
  commitSha: string,
  status: GitSyncJobStatus,
): Id {
  database.run`
    UPDATE git_jobs SET status = 'SUPERSEDED', finished_at = ${now}
    WHERE connection_id = ${connectionId} AND status IN ('WAITING', 'AWAITING_AI')`
  return database.insert`
    INSERT INTO git_jobs (connection_id, commit_sha, status, created_at)
    VALUES (${connectionId}, ${commitSha}, ${status}, ${now})`
}

/** One that runs at the moment finds it when it comes to write, and writes nothing. */
export function cancelJobs({ database, now }: Change, connectionId: Id) {
  database.run`
    UPDATE git_jobs SET status = 'CANCELED', finished_at = ${now}
    WHERE connection_id = ${connectionId} AND finished_at IS NULL`
}

/** The oldest. Jobs run one at a time, so one that is `RUNNING` already was left by a process that ended. */
export function nextJobId(database: Reader): Id | undefined {
  return database.one<{ id: Id }>`
    SELECT id FROM git_jobs WHERE finished_at IS NULL AND status IN ('WAITING', 'RUNNING')
    ORDER BY id LIMIT 1`?.id
}

export function beginJob({ database }: Change, jobId: Id) {
  database.run`UPDATE git_jobs SET status = 'RUNNING' WHERE id = ${jobId} AND status = 'WAITING'`
}

/** Reads the file at the job's commit. Documents and the end of the job are one transaction. */
export async function runJob(services: Services, jobId: Id) {
  const begun = findRunning(services.database.reader, jobId)
  if (!begun) return
  const { connection, job } = begun
  try {
    const repository = new Repository(services.outside.gitRepositories, connection.repositoryPath)
    const [lastApplied, title] = await Promise.all([
      readLastApplied(services.database.reader, repository, begun),
      repository.titleOf(job.commitSha),
    ])
    // Only now: while a large file is read, an answer of Git would wait until it counts as too late.
    const specification = readyToStore(
      await readSpecificationAt(repository, job.commitSha, connection.path),
    )
    const earlier = lastApplied === null ? [] : findEarlierOperations(lastApplied, specification)
    await changeData(services, (change) => {
      const running = findRunning(change.database, jobId)
      if (!running) return
      const plan = planChanges(change.database, running.connection, specification, earlier)
      if (specification.operations.length === 0 && plan.unmentioned.length > 0) {
        throw gitFailure('NO_OPERATIONS')
      }
      const applied = applyPlan(change, { ...running, title, applier: null }, plan)
      const { hasChanges, baseUrl, keptTitles } = applied
      if (hasChanges || baseUrl === 'CHANGED') finishJob(change, running, applied)
      else endJob(change, running, 'NO_CHANGE', withKept(NO_CHANGE[baseUrl], keptTitles))
    })
  } catch (error) {
    await failJob(services, jobId, error)
  }
}

/** The text that tells what the team has deleted since; null when all of the file is wanted. */
async function readLastApplied(
  database: Reader,
  repository: Repository,
  { connection, job }: { readonly connection: Connection; readonly job: OpenJob },
): Promise<string | null> {
  const { headCommitSha, path } = connection
  if (headCommitSha === null) return null
  // Whoever syncs once more what is applied wants back what the team has deleted.
  if (headCommitSha === job.commitSha && repeatsLastJob(database, job)) return null
  return readEarlierText(repository, headCommitSha, path)
}

export async function failJob(services: Services, jobId: Id, error: unknown) {
  const isExpected = error instanceof Failure
  if (!isExpected) services.log(`Git job ${jobId}`, error)
  const { message } = isExpected ? error : failure('SERVER_ERROR')
  await changeData(services, (change) => {
    const running = findRunning(change.database, jobId)
    if (running) endFailed(change, running, message)
  })
}

interface Work {
  readonly connection: Connection
  readonly job: Pick<OpenJob, 'id'>
}

function endFailed(change: Change, work: Work, message: string) {
  const { workspaceId, categoryName, plannedCategoryName, branchName } = work.connection
  const title = categoryName ?? plannedCategoryName ?? branchName
  recordActivity(change, workspaceId, null, { kind: 'GIT_FAILED', title })
  endJob(change, work, 'FAILED', message)
}

export function finishJob(change: Change, work: Work, applied: Applied) {
  const { created, updated, deleted, baseUrl, keptTitles } = applied
  const message = fill(DONE[baseUrl], created, updated, deleted)
  endJob(change, work, 'DONE', withKept(message, keptTitles))
}

const DONE: Readonly<Record<Applied['baseUrl'], string>> = {
  UNCHANGED: '내부 문서 반영 완료 · 신규 {0} · 수정 {1} · 삭제 {2}',
  CHANGED: '내부 문서 반영 완료 · 신규 {0} · 수정 {1} · 삭제 {2} · 기본 URL 변경',
  SHARED:
    '내부 문서 반영 완료 · 신규 {0} · 수정 {1} · 삭제 {2} · 기본 URL 유지 (배포한 문서나 다른 API도 쓰는 주소)',
}

const NO_CHANGE: Readonly<Record<Exclude<Applied['baseUrl'], 'CHANGED'>, string>> = {
  UNCHANGED: '최신 상태',
  SHARED: '최신 상태 · 기본 URL 유지 (배포한 문서나 다른 API도 쓰는 주소)',
}

/** The card takes the message apart again to translate it. */
function withKept(message: string, titles: readonly string[]): string {
  if (titles.length === 0) return message
  const named = titles.slice(0, MOST_NAMED).join(', ')
  return fill('{0} · 파일에 더 이상 없어 그대로 둔 API {1}: {2}', message, titles.length, named)
}

function endJob(
  { database, now, send }: Change,
  { connection, job }: Work,
  status: 'DONE' | 'NO_CHANGE' | 'FAILED',
  message: string | null,
) {
  database.run`
    UPDATE git_jobs SET status = ${status}, message = ${message}, finished_at = ${now}
    WHERE id = ${job.id}`
  send.toTeam('team-workflow-updated', { workspaceId: connection.workspaceId })
}

function findRunning(database: Reader, jobId: Id) {
  const job = database.one<OpenJob>`
    SELECT id, connection_id AS connectionId, commit_sha AS commitSha FROM git_jobs
    WHERE id = ${jobId} AND status = 'RUNNING'`
  const connection = job && findConnection(database, job.connectionId)
  return job && connection && { job, connection }
}
