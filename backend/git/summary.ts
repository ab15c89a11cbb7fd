import type { Id } from '../../contract/api/common.ts'
import type { GitAutomationSummary, GitSyncJobStatus } from '../../contract/api/git.ts'
import type { Reader } from '../database/database.ts'

/**
 * The JSON of a `GitAutomationSummary`. Windows ask for it every few seconds, so SQLite writes the
 * connections itself: to make records of its values, and text of these, takes three times as long.
 */
export function writeSummary(
  database: Reader,
  workspaceId: Id,
  known: Omit<GitAutomationSummary, 'branchCount' | 'connections'>,
): Buffer {
  const { branchCount, records } = writeConnections(database, workspaceId)
  const beginning = JSON.stringify({ ...known, branchCount }).slice(0, -1)
  return Buffer.concat([Buffer.from(`${beginning},"connections":[`), records, Buffer.from(']}')])
}

/** Each a `GitSyncConnection`, as `connections.test.ts` checks; by id, with commas between them. */
function writeConnections(database: Reader, workspaceId: Id) {
  const { branchCount, records } = database.only<{
    branchCount: number
    records: Uint8Array | null
  }>`
    SELECT count(*) AS branchCount, CAST(group_concat(record) AS BLOB) AS records FROM (
      SELECT json_object(
        'id', connection.id,
        'repositoryPath', repository.path,
        'repositoryUrl', repository.path,
        'branchName', branch_name,
        'documentSource', document_source,
        'openapiPath', iif(document_source = 'OPENAPI', connection.path, NULL),
        'sourcePath', iif(document_source = 'AI_CODE', connection.path, NULL),
        'apiPathPrefix', api_path_prefix,
        'aiProvider', ai_provider,
        'categoryId', category_id,
        'categoryName', categories.name,
        'categoryMissing',
          json(iif(category_id IS NULL AND planned_category_name IS NULL, 'true', 'false')),
        'automated', json(iif(automated, 'true', 'false')),
        'headCommitSha', head_commit_sha,
        'latestJob', iif(job.id IS NULL, NULL, json_object(
          'id', job.id,
          'commitSha', commit_sha,
          'status', status,
          'message', coalesce(message, ${JSON.stringify(STATUS_MESSAGES)} ->> status),
          'createdAt', job.created_at,
          'finishedAt', finished_at))) AS record
      FROM git_connections AS connection
        JOIN git_repositories AS repository ON repository.id = repository_id
        LEFT JOIN categories ON categories.id = category_id
        LEFT JOIN git_jobs AS job
          ON job.id = (SELECT max(id) FROM git_jobs WHERE connection_id = connection.id)
      WHERE connection.workspace_id = ${workspaceId} ORDER BY connection.id)`
  return { branchCount, records: records ?? new Uint8Array() }
}

/** For a job that has no message of its own. */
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
