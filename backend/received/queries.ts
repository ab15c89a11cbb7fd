import type { Id, Time } from '../../contract/api/common.ts'
import type {
  ReceivedSharedDocument,
  ReceivedShareRequest,
  ReceivedViaEntry,
  ShareSourceType,
} from '../../contract/api/shares.ts'
import { groupBy } from '../../contract/groupBy.ts'
import type { Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { withPublications } from '../published/queries.ts'
import { describeSource } from '../shares/source.ts'

/** From where somebody looks at what they received. */
export interface Viewpoint {
  readonly userId: Id
  readonly username: string
  /** What this workspace received is there too; null to see only what the user got directly. */
  readonly workspaceId: Id | null
  /** Only administrators see the requests to the workspace, since only they can answer. */
  readonly isAdmin: boolean
}

export function viewpointIn({ user, workspace, member }: Membership): Viewpoint {
  return {
    userId: user.id,
    username: user.username,
    workspaceId: workspace.id,
    isAdmin: member.role === 'ADMIN',
  }
}

interface RouteRow {
  readonly publishedDocumentId: Id
  readonly versionId: Id
  readonly publishedAt: Time
  readonly reachedAt: Time
  readonly deliveredAt: Time
  readonly sourceType: ShareSourceType
  readonly targetWorkspaceId: Id | null
  readonly targetWorkspaceName: string | null
  readonly targetUsername: string | null
  readonly targetDisplayName: string | null
  readonly sharedByUsername: string
  readonly sharedByDisplayName: string
  readonly sourceWorkspaceId: Id
  readonly sourceWorkspaceName: string
}

/** Every accepted way by which something reached the user, the latest first. */
function readRoutes(database: Reader, { userId, username, workspaceId }: Viewpoint): RouteRow[] {
  return database.all<RouteRow>`
    SELECT published.id AS publishedDocumentId, version_id AS versionId,
      published_at AS publishedAt, max(answered_at, coalesce(seen_at, '')) AS reachedAt,
      max(published_at, max(answered_at) OVER (PARTITION BY published.id)) AS deliveredAt,
      source_type AS sourceType, target_workspace_id AS targetWorkspaceId,
      target.name AS targetWorkspaceName, target_email AS targetUsername,
      receiver.display_name AS targetDisplayName,
      coalesce(sender.username, '') AS sharedByUsername,
      coalesce(sender.display_name, '') AS sharedByDisplayName,
      source.id AS sourceWorkspaceId, source.name AS sourceWorkspaceName
    FROM direct_shares AS shares
      JOIN published_documents AS published ON published.id = shares.published_document_id
      JOIN document_versions AS versions ON versions.id = version_id
      JOIN workspaces AS source ON source.id = published.workspace_id
      LEFT JOIN workspaces AS target ON target.id = target_workspace_id
      LEFT JOIN accounts AS receiver ON receiver.username = target_email
      LEFT JOIN accounts AS sender ON sender.id = shared_by
      LEFT JOIN seen_publications AS seen
        ON seen.published_document_id = published.id AND seen.user_id = ${userId}
    WHERE status = 'ACCEPTED' AND (target_email = ${username} OR target_workspace_id = ${workspaceId})
    ORDER BY reachedAt DESC, shares.id DESC`
}

/** One entry for each document, however many ways it came. */
export function listReceived(database: Reader, viewpoint: Viewpoint): ReceivedSharedDocument[] {
  const routes = groupBy(readRoutes(database, viewpoint), (row) => row.publishedDocumentId)
  const rows = [...routes.values()].map((group) => ({
    receivedVia: group.map(toRoute),
    ...group[0],
  }))
  return withPublications(database, rows).map(([row, publication]) => ({
    latestSharedAt: row.reachedAt,
    deliveredAt: row.deliveredAt,
    sourceWorkspaceId: row.sourceWorkspaceId,
    sourceWorkspaceName: row.sourceWorkspaceName,
    sharedByUsername: row.sharedByUsername,
    sharedByDisplayName: row.sharedByDisplayName,
    receivedVia: row.receivedVia,
    ...publication,
  }))
}

function toRoute(row: RouteRow): ReceivedViaEntry {
  const isDirect = row.targetWorkspaceId === null
  return {
    sourceType: row.sourceType,
    targetType: isDirect ? 'USER' : 'WORKSPACE',
    label: isDirect ? '직접 공유' : '워크스페이스 공유',
    targetWorkspaceId: row.targetWorkspaceId,
    targetWorkspaceName: row.targetWorkspaceName,
    targetUsername: row.targetUsername,
    targetDisplayName: row.targetDisplayName,
  }
}

/** How many documents the user has received, and how many of them have a version not seen yet. */
export function countReceived(database: Reader, viewpoint: Viewpoint) {
  const routes = groupBy(readRoutes(database, viewpoint), (row) => row.publishedDocumentId)
  const latest = [...routes.values()].map(([first]) => first)
  return {
    documents: latest.length,
    updates: latest.filter(({ publishedAt, reachedAt }) => publishedAt > reachedAt).length,
  }
}

export function isReceived(
  database: Reader,
  { username, workspaceId }: Viewpoint,
  publishedDocumentId: Id,
): boolean {
  const routes = database.count`
    SELECT count(*) FROM direct_shares
    WHERE published_document_id = ${publishedDocumentId} AND status = 'ACCEPTED'
      AND (target_email = ${username} OR target_workspace_id = ${workspaceId})`
  return routes > 0
}

/** The categories in which the received documents of one workspace lie. */
export function receivedCategories(
  database: Reader,
  { username, workspaceId }: Viewpoint,
  sourceWorkspaceId: Id,
): readonly (Id | null)[] {
  return database.all<{ id: Id | null }>`
    SELECT DISTINCT category_id AS id
    FROM direct_shares JOIN published_documents AS published ON published.id = published_document_id
    WHERE status = 'ACCEPTED' AND (target_email = ${username} OR target_workspace_id = ${workspaceId})
      AND workspace_id = ${sourceWorkspaceId}`.map(({ id }) => id)
}

interface RequestRow {
  readonly shareId: Id
  readonly request: string
  readonly versionId: Id
  readonly sourceType: ShareSourceType
  readonly requestedAt: Time
  readonly sharedByUsername: string
  readonly sharedByDisplayName: string
  readonly sourceWorkspaceName: string
  readonly targetWorkspaceName: string | null
}

/** What waits for the user's answer, newest first: one entry for all that was shared at once. */
export function listRequests(database: Reader, viewpoint: Viewpoint): ReceivedShareRequest[] {
  const requests = groupBy(
    withPublications(database, readRequests(database, viewpoint)),
    ([row]) => row.request,
  )
  return [...requests.values()].map((shares) => {
    const [[first, lead]] = shares
    const documents = shares.map(([, publication]) => publication)
    return {
      shareId: first.shareId,
      shareIds: shares.map(([row]) => row.shareId),
      sourceType: first.sourceType,
      targetType: first.targetWorkspaceName === null ? 'USER' : 'WORKSPACE',
      documentType: lead.documentType,
      method: lead.method,
      endpoint: lead.endpoint,
      versionNumber: lead.versionNumber,
      documentCount: documents.length,
      sourceDocumentId: lead.sourceDocumentId,
      ...describeSource(first.sourceType, documents),
      sharedByUsername: first.sharedByUsername,
      sharedByDisplayName: first.sharedByDisplayName,
      sourceWorkspaceName: first.sourceWorkspaceName,
      targetWorkspaceName: first.targetWorkspaceName,
      requestedAt: first.requestedAt,
    }
  })
}

export function countRequests(database: Reader, viewpoint: Viewpoint): number {
  return new Set(readRequests(database, viewpoint).map(({ request }) => request)).size
}

function readRequests(
  database: Reader,
  { username, workspaceId, isAdmin }: Viewpoint,
): readonly RequestRow[] {
  return database.all<RequestRow>`
    SELECT shares.id AS shareId, request, version_id AS versionId, source_type AS sourceType,
      shared_at AS requestedAt, coalesce(username, '') AS sharedByUsername,
      coalesce(display_name, '') AS sharedByDisplayName, source.name AS sourceWorkspaceName,
      target.name AS targetWorkspaceName
    FROM direct_shares AS shares
      JOIN published_documents AS published ON published.id = published_document_id
      JOIN workspaces AS source ON source.id = published.workspace_id
      LEFT JOIN workspaces AS target ON target.id = target_workspace_id
      LEFT JOIN accounts ON accounts.id = shared_by
    WHERE status = 'PENDING'
      AND (target_email = ${username} OR target_workspace_id = ${isAdmin ? workspaceId : null})
    ORDER BY shared_at DESC, shares.id`
}
