import type { GitAiApplyResult, GitAiPreview, GitAiSource } from '../../contract/api/git.ts'
import type { Change } from '../base/change.ts'
import type { Services } from '../base/services.ts'
import { documentFailure } from '../content/failures.ts'
import type { Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { applyPlan } from './apply.ts'
import { gitFailure } from './failures.ts'
import type { AnalysisBody } from './input.ts'
import { finishJob } from './jobs.ts'
import { baselineOf, planChanges, previewOf } from './plan.ts'
import { type Connection, jobAwaitingAi } from './queries.ts'
import { Repository } from './repositories.ts'
import { selectSources } from './sources.ts'
import { readAnalysedCode, readyToStore } from './specification.ts'

interface Call {
  readonly services: Services
  readonly database: Reader
  readonly connection: Connection
}

/** What the user's AI tool made of the sources. */
interface Analysed {
  readonly database: Reader
  readonly connection: Connection
  readonly body: AnalysisBody
}

/** What the user's AI tool gets to read of the commit that waits. */
export async function readAnalysisSource(call: Call): Promise<GitAiSource> {
  const { id, aiProvider, repositoryPath, headCommitSha, path, apiPathPrefix } = call.connection
  const job = jobAwaitingAi(call.database, id)
  if (!job || aiProvider === null) throw gitFailure('NOTHING_TO_ANALYSE')
  return {
    aiProvider,
    jobId: job.id,
    repositoryPath,
    commitSha: job.commitSha,
    previousCommitSha: headCommitSha,
    sourcePath: path,
    apiPathPrefix,
    files: await selectSources(repositoryOf(call), job.commitSha, path),
  }
}

export async function previewAnalysis(call: Call & Analysed): Promise<GitAiPreview> {
  const { services, connection, body } = call
  requireAnalysedJob(call)
  const specification = readAnalysedCode(body.content, connection.apiPathPrefix)
  return services.database.read((database) =>
    previewOf(database, planChanges(database, connection, specification)),
  )
}

export async function readAnalysis(call: Call & Analysed) {
  const { commitSha } = requireAnalysedJob(call)
  const specification = readAnalysedCode(call.body.content, call.connection.apiPathPrefix)
  return {
    specification: readyToStore(specification),
    title: await repositoryOf(call).titleOf(commitSha),
  }
}

export function applyAnalysis(
  call: Analysed & Change & Membership,
  { specification, title }: Awaited<ReturnType<typeof readAnalysis>>,
): GitAiApplyResult {
  const work = { connection: call.connection, job: requireAnalysedJob(call) }
  const plan = planChanges(call.database, call.connection, specification)
  if (call.body.baseline !== baselineOf(plan)) throw documentFailure('VERSION_CONFLICT')
  const applied = applyPlan(call, { ...work, title, applier: call }, plan)
  finishJob(call, work, applied)
  return { created: applied.created, updated: applied.updated }
}

function requireAnalysedJob({ database, connection, body }: Analysed) {
  const job = jobAwaitingAi(database, connection.id)
  if (job?.id !== body.jobId || job.commitSha !== body.commitSha) throw gitFailure('NEWER_COMMIT')
  return job
}

function repositoryOf({ services, connection }: Call) {
  return new Repository(services.outside.gitRepositories, connection.repositoryPath)
}
