import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { requireCategory } from '../content/categories.ts'
import type { Reader } from '../database/database.ts'
import { gitFailure } from './failures.ts'
import type { ConnectBody } from './input.ts'
import { addJob, cancelJobs } from './jobs.ts'
import { type Connection, isCategoryMissing, listConnections } from './queries.ts'

/**
 * A branch that is no longer followed, or whose file has moved, is set up again: its connection keeps id and documents.
 * The first job is stored with it.
 */
export function connect(change: Change, workspaceId: Id, wanted: ConnectBody, commitSha: string) {
  const { database, send } = change
  requireConnectable(database, workspaceId, wanted)
  const id = database.count`
    INSERT INTO git_connections (workspace_id, repository_id, branch_name, document_source, path,
      api_path_prefix, ai_provider, category_id, planned_category_name)
    VALUES (${workspaceId}, ${wanted.repositoryId}, ${wanted.branchName}, ${wanted.documentSource},
      ${wanted.path}, ${wanted.apiPathPrefix}, ${wanted.aiProvider}, ${wanted.categoryId},
      ${wanted.plannedCategoryName})
    ON CONFLICT (workspace_id, repository_id, branch_name) DO UPDATE SET
      document_source = excluded.document_source, path = excluded.path,
      api_path_prefix = excluded.api_path_prefix, ai_provider = excluded.ai_provider,
      category_id = excluded.category_id, planned_category_name = excluded.planned_category_name,
      automated = 1,
      head_commit_sha =
        iif(category_id = excluded.category_id AND path = excluded.path, head_commit_sha, NULL)
    RETURNING id`
  addJob(change, { id, workspaceId, documentSource: wanted.documentSource }, commitSha)
  send.toTeam('team-workflow-updated', { workspaceId })
}

export function requireConnectable(database: Reader, workspaceId: Id, wanted: ConnectBody) {
  const connections = listConnections(database, workspaceId)
  const earlier = connections.find(
    (one) => one.repositoryId === wanted.repositoryId && one.branchName === wanted.branchName,
  )
  if (earlier && isWorking(earlier)) throw gitFailure('ALREADY_CONNECTED')
  requireCategory(database, workspaceId, wanted.categoryId)
  const isTaken = connections.some((one) => one !== earlier && one.categoryId === wanted.categoryId)
  if (wanted.categoryId !== null && isTaken) throw gitFailure('CATEGORY_TAKEN')
}

function isWorking(connection: Connection): boolean {
  const { automated, latestJobStatus } = connection
  return automated === 1 && !isCategoryMissing(connection) && latestJobStatus !== 'FAILED'
}

export function requireFollowed(connection: Connection): Connection {
  if (isCategoryMissing(connection)) throw gitFailure('CATEGORY_DELETED')
  if (!connection.automated) throw gitFailure('NOT_AUTOMATED')
  return connection
}

/** Category, documents and versions stay. */
export function disconnect({ database, send }: Change, { id, workspaceId }: Connection) {
  database.run`DELETE FROM git_connections WHERE id = ${id}`
  send.toTeam('team-workflow-updated', { workspaceId })
}

/** The repository is the server's and stays in the list: only this workspace no longer follows it. */
export function revoke(change: Change, workspaceId: Id, repositoryId: Id) {
  const stopped = change.database.all<{ id: Id }>`
    UPDATE git_connections SET automated = 0
    WHERE workspace_id = ${workspaceId} AND repository_id = ${repositoryId} RETURNING id`
  for (const { id } of stopped) cancelJobs(change, id)
  change.send.toTeam('team-workflow-updated', { workspaceId })
}
