import type { Id } from '../../contract/api/common.ts'
import type {
  GitDocumentSource,
  GitRepositoryAuthorization,
  GitSyncJobStatus,
  LocalAiProviderId,
} from '../../contract/api/git.ts'
import type { Reader } from '../database/database.ts'

export interface Connection {
  readonly id: Id
  readonly workspaceId: Id
  readonly repositoryId: Id
  readonly repositoryPath: string
  readonly branchName: string
  readonly documentSource: GitDocumentSource
  /** The OpenAPI file, or the folder of the sources. */
  readonly path: string
  readonly apiPathPrefix: string | null
  readonly aiProvider: LocalAiProviderId | null
  readonly categoryId: Id | null
  readonly categoryName: string | null
  /** Of the category that the first commit will make. */
  readonly plannedCategoryName: string | null
  readonly automated: 0 | 1
  /** The last one that was applied; null while none of `path` was. */
  readonly headCommitSha: string | null
  readonly latestJobStatus: GitSyncJobStatus | null
}

export function listRepositories(database: Reader): GitRepositoryAuthorization[] {
  return database.all<GitRepositoryAuthorization>`
    SELECT id, provider, path AS repositoryPath, path AS repositoryUrl
    FROM git_repositories WHERE listed ORDER BY id`
}

/** By id. */
export function listConnections(database: Reader, workspaceId: Id, onlyId: Id | null = null) {
  return database.all<Connection>`
    SELECT connection.id, connection.workspace_id AS workspaceId, repository_id AS repositoryId,
      repository.path AS repositoryPath, branch_name AS branchName,
      document_source AS documentSource, connection.path, api_path_prefix AS apiPathPrefix,
      ai_provider AS aiProvider, category_id AS categoryId, categories.name AS categoryName,
      planned_category_name AS plannedCategoryName, automated, head_commit_sha AS headCommitSha,
      (SELECT status FROM git_jobs WHERE connection_id = connection.id ORDER BY id DESC LIMIT 1)
        AS latestJobStatus
    FROM git_connections AS connection
      JOIN git_repositories AS repository ON repository.id = repository_id
      LEFT JOIN categories ON categories.id = category_id
    WHERE connection.workspace_id = ${workspaceId} AND (${onlyId} IS NULL OR connection.id = ${onlyId})
    ORDER BY connection.id`
}

export function findConnection(database: Reader, connectionId: Id): Connection | undefined {
  const workspaceId = database.count`
    SELECT workspace_id FROM git_connections WHERE id = ${connectionId}`
  return listConnections(database, workspaceId, connectionId)[0]
}

export function isCategoryMissing({ categoryId, plannedCategoryName }: Connection): boolean {
  return categoryId === null && plannedCategoryName === null
}

export interface OpenJob {
  readonly id: Id
  readonly connectionId: Id
  readonly commitSha: string
}

/** Only a person asks for the commit of the last job once more; a push makes no second one for it. */
export function repeatsLastJob(
  database: Reader,
  { id, connectionId, commitSha }: OpenJob,
): boolean {
  const before = database.one<Pick<OpenJob, 'commitSha'>>`
    SELECT commit_sha AS commitSha FROM git_jobs WHERE connection_id = ${connectionId} AND id < ${id}
    ORDER BY id DESC LIMIT 1`
  return before?.commitSha === commitSha
}

export function jobAwaitingAi(database: Reader, connectionId: Id): OpenJob | undefined {
  return database.one<OpenJob>`
    SELECT id, connection_id AS connectionId, commit_sha AS commitSha FROM git_jobs
    WHERE connection_id = ${connectionId} AND status = 'AWAITING_AI'`
}
