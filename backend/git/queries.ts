import type { Id } from '../../contract/api/common.ts'
import type {
  AiProvider,
  GitDocumentSource,
  GitRepository,
  GitSyncConnection,
  GitSyncJob,
  GitSyncJobStatus,
} from '../../contract/api/git.ts'
import type { Reader } from '../base/database.ts'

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
  readonly aiProvider: AiProvider | null
  readonly categoryId: Id | null
  readonly categoryName: string | null
  /** Of the category that the first commit will make. */
  readonly plannedCategoryName: string | null
  readonly automated: 0 | 1
  readonly headCommitSha: string | null
}

export function listRepositories(database: Reader): GitRepository[] {
  return database.all<GitRepository>`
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
      planned_category_name AS plannedCategoryName, automated, head_commit_sha AS headCommitSha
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

interface Job extends Omit<GitSyncJob, 'message'> {
  readonly connectionId: Id
  /** Null where the status says it all. */
  readonly message: string | null
}

/** The newest job of each connection, by the connection's id. */
function latestJobs(database: Reader, workspaceId: Id): ReadonlyMap<Id, Job> {
  const jobs = database.all<Job>`
    SELECT job.id, connection_id AS connectionId, commit_sha AS commitSha, status, message,
      created_at AS createdAt, finished_at AS finishedAt
    FROM git_connections AS connection JOIN git_jobs AS job
      ON job.id = (SELECT max(id) FROM git_jobs WHERE connection_id = connection.id)
    WHERE workspace_id = ${workspaceId}`
  return new Map(jobs.map((job) => [job.connectionId, job]))
}

export type OpenJob = Pick<Job, 'id' | 'connectionId' | 'commitSha'>

export function jobAwaitingAi(database: Reader, connectionId: Id): OpenJob | undefined {
  return database.one<OpenJob>`
    SELECT id, connection_id AS connectionId, commit_sha AS commitSha FROM git_jobs
    WHERE connection_id = ${connectionId} AND status = 'AWAITING_AI'`
}

export function describeConnections(database: Reader, workspaceId: Id): GitSyncConnection[] {
  const jobs = latestJobs(database, workspaceId)
  return listConnections(database, workspaceId).map((connection) => {
    const { documentSource, path } = connection
    const job = jobs.get(connection.id)
    return {
      id: connection.id,
      repositoryPath: connection.repositoryPath,
      repositoryUrl: connection.repositoryPath,
      branchName: connection.branchName,
      documentSource,
      openapiPath: documentSource === 'OPENAPI' ? path : null,
      sourcePath: documentSource === 'AI_CODE' ? path : null,
      apiPathPrefix: connection.apiPathPrefix,
      aiProvider: connection.aiProvider,
      categoryId: connection.categoryId,
      categoryName: connection.categoryName,
      categoryMissing: isCategoryMissing(connection),
      automated: connection.automated === 1,
      headCommitSha: connection.headCommitSha,
      latestJob: job ? describeJob(job) : null,
    }
  })
}

const STATUS_MESSAGES: Readonly<Record<GitSyncJobStatus, string>> = {
  WAITING: '동기화 대기',
  RUNNING: '내부 문서 반영 중',
  DONE: '내부 문서 반영 완료',
  NO_CHANGE: '최신 상태',
  AWAITING_AI: '커밋 분석 대기',
  FAILED: 'Git 커밋의 변경을 반영하지 못했습니다.',
  SUPERSEDED: '이전 Push 건너뜀',
  CANCELED: '연결 해제',
}

function describeJob({ connectionId, message, ...job }: Job): GitSyncJob {
  return { ...job, message: message ?? STATUS_MESSAGES[job.status] }
}
