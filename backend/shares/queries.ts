import type { Id, Time } from '../../contract/api/common.ts'
import type { DirectShare } from '../../contract/api/shares.ts'
import type { Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { withPublications } from '../published/queries.ts'

type ShareRow = Pick<
  DirectShare,
  | 'shareId'
  | 'shareStatus'
  | 'sourceType'
  | 'publishedByName'
  | 'sharedByUsername'
  | 'sharedByDisplayName'
  | 'targetWorkspaceId'
  | 'targetWorkspaceName'
  | 'targetUsername'
  | 'targetDisplayName'
> & { readonly sharedAt: Time; readonly versionId: Id }

/** Everything that the workspace has shared directly, newest first. What was declined ends with the next try. */
export function listShares(
  database: Reader,
  { workspace, user }: Pick<Membership, 'workspace' | 'user'>,
): DirectShare[] {
  // Whether an address has an account is nobody's business until its owner accepts.
  const rows = database.all<ShareRow>`
    SELECT shares.id AS shareId, status AS shareStatus, source_type AS sourceType,
      versions.id AS versionId, published_by_name AS publishedByName, shared_at AS sharedAt,
      coalesce(sender.username, '') AS sharedByUsername,
      coalesce(sender.display_name, '') AS sharedByDisplayName,
      target_workspace_id AS targetWorkspaceId, workspaces.name AS targetWorkspaceName,
      target_email AS targetUsername,
      iif(status = 'ACCEPTED', receiver.display_name, NULL) AS targetDisplayName
    FROM published_documents AS published
      JOIN direct_shares AS shares ON published_document_id = published.id
      JOIN document_versions AS versions ON versions.id = coalesce(declined_version_id, version_id)
      LEFT JOIN accounts AS sender ON sender.id = shared_by
      LEFT JOIN accounts AS receiver ON receiver.username = target_email
      LEFT JOIN workspaces ON workspaces.id = target_workspace_id
    WHERE published.workspace_id = ${workspace.id} AND NOT (status = 'DECLINED' AND EXISTS (
      SELECT 1 FROM direct_shares AS later
      WHERE later.published_document_id = published.id AND later.id > shares.id
        AND later.target_email IS shares.target_email
        AND later.target_workspace_id IS shares.target_workspace_id))
    ORDER BY shared_at DESC, shares.id DESC`
  // Nor is the name of a workspace, whose number may have been guessed.
  const known = new Set<Id | null>(
    database.all<{ id: Id }>`
      SELECT workspace_id AS id FROM members WHERE user_id = ${user.id}`.map(({ id }) => id),
  )
  for (const { shareStatus, targetWorkspaceId } of rows) {
    if (shareStatus === 'ACCEPTED') known.add(targetWorkspaceId)
  }
  return withPublications(database, rows).map(
    ([{ versionId: _versionId, ...share }, publication]) => {
      const { targetWorkspaceId, targetUsername } = share
      const targetWorkspaceName = known.has(targetWorkspaceId) ? share.targetWorkspaceName : null
      return {
        ...share,
        ...publication,
        targetType: targetWorkspaceId === null ? 'USER' : 'WORKSPACE',
        targetLabel: targetUsername ?? targetWorkspaceName ?? `#${targetWorkspaceId}`,
        targetWorkspaceName,
      }
    },
  )
}
