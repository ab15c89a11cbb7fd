import type { Id } from '../../contract/api/common.ts'
import type { DashboardSummary } from '../../contract/api/dashboard.ts'
import type { Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { listMembers, readWorkspace } from '../workspaces/queries.ts'
import { listRecentActivities } from './activities.ts'
import { countDrafts } from './drafts.ts'
import { countShares } from './shares.ts'

/** What the dashboard shows one member of one workspace. */
export function readSummary(database: Reader, membership: Membership): DashboardSummary {
  const workspaceId = membership.workspace.id
  const members = listMembers(database, workspaceId)
  return {
    ...countDocuments(database, workspaceId),
    ...countDrafts(database, membership),
    ...countShares(database, membership),
    categoryCount: database.count`
      SELECT count(*) FROM categories WHERE workspace_id = ${workspaceId}`,
    pendingInvitationCount: database.count`
      SELECT count(*) FROM invitations WHERE workspace_id = ${workspaceId} AND status = 'PENDING'`,
    memberCount: members.length,
    members,
    recentActivities: listRecentActivities(
      database,
      membership,
      readWorkspace(database, workspaceId, membership.user.id),
    ),
  }
}

type Counts<Name extends keyof DashboardSummary> = Pick<DashboardSummary, Name>

function countDocuments(database: Reader, workspaceId: Id) {
  return database.only<
    Counts<
      | 'documentCount'
      | 'uncategorizedDocumentCount'
      | 'firstSaveNeededDocumentCount'
      | 'publishReadyDocumentCount'
      | 'publishedDocumentCount'
    >
  >`
      SELECT count(*) AS documentCount,
        count(*) FILTER (WHERE category_id IS NULL) AS uncategorizedDocumentCount,
        count(*) FILTER (WHERE latest_version_number IS NULL) AS firstSaveNeededDocumentCount,
        count(*) FILTER (WHERE latest_version_number > coalesce(published_version_number, 0))
          AS publishReadyDocumentCount,
        count(published_version_number) AS publishedDocumentCount
      FROM documents WHERE workspace_id = ${workspaceId}`
}
