import type { Id } from '../../contract/api/common.ts'
import { groupBy } from '../../contract/groupBy.ts'
import { changeData } from '../base/change.ts'
import { Failure } from '../base/errors.ts'
import type { Services } from '../base/services.ts'
import { list, type Reader } from '../database/database.ts'
import { addJob, addJobOfLostBranch, NO_COMMIT } from './jobs.ts'
import { type Connection, listRepositories } from './queries.ts'
import { findRepositories, Repository } from './repositories.ts'

/** One round: which repositories there are, and a job for each connected branch that has a new head or is gone. */
export async function lookForPushes(services: Services) {
  const folder = services.outside.gitRepositories
  await renewList(services, folder === null ? [] : await findRepositories(folder))
  const watched = groupBy(readWatched(services.database.reader), (one) => one.repositoryPath)
  for (const [path, connections] of watched) {
    await lookAt(services, new Repository(folder, path), connections).catch((error) => {
      // One that can't be read says so at the next sync, and keeps no other from being looked at.
      if (!(error instanceof Failure)) throw error
    })
  }
}

async function renewList(services: Services, paths: readonly string[]) {
  const known = listRepositories(services.database.reader).map((one) => one.repositoryPath)
  if (list(known.sort()) === list(paths)) return
  await changeData(services, ({ database }) => {
    database.run`
      INSERT OR IGNORE INTO git_repositories (provider, path)
      SELECT 'LOCAL', value FROM json_each(${list(paths)})`
    database.run`
      UPDATE git_repositories SET listed = path IN (SELECT value FROM json_each(${list(paths)}))`
  })
}

async function lookAt(services: Services, repository: Repository, connections: readonly Watched[]) {
  const heads = new Map((await repository.branches()).map((one) => [one.name, one.commitSha]))
  const pushes = connections.flatMap((connection) => {
    const head = heads.get(connection.branchName) ?? NO_COMMIT
    return head === connection.commitSha ? [] : { connection, head }
  })
  if (pushes.length === 0) return
  await changeData(services, (change) => {
    // Meanwhile a connection may have ended, or a sync may have taken a commit that is newer still.
    const unchanged = new Set(readWatched(change.database).map(({ jobId }) => jobId))
    for (const { connection, head } of pushes) {
      if (!unchanged.has(connection.jobId)) continue
      if (head === NO_COMMIT) addJobOfLostBranch(change, connection.id)
      else addJob(change, connection, head)
    }
  })
}

/** A connection with its newest job. */
interface Watched
  extends Pick<
    Connection,
    'id' | 'workspaceId' | 'repositoryPath' | 'branchName' | 'documentSource'
  > {
  readonly jobId: Id
  readonly commitSha: string
}

function readWatched(database: Reader): Watched[] {
  return database.all<Watched>`
    SELECT connection.id, workspace_id AS workspaceId, repository.path AS repositoryPath,
      branch_name AS branchName, document_source AS documentSource, job.id AS jobId,
      commit_sha AS commitSha
    FROM git_connections AS connection
      JOIN git_repositories AS repository ON repository.id = repository_id
      JOIN git_jobs AS job
        ON job.id = (SELECT max(id) FROM git_jobs WHERE connection_id = connection.id)
    WHERE automated AND listed AND (category_id IS NOT NULL OR planned_category_name IS NOT NULL)`
}
