import type { Id, Time } from '../../contract/api/common.ts'
import type { DashboardActivity } from '../../contract/api/dashboard.ts'
import type { DraftStatus } from '../../contract/api/drafts.ts'
import type { Workspace } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import { ACTIVITY_KINDS, type ActivityKind } from '../activities/kinds.ts'
import type { Reader } from '../database/database.ts'
import { type Draft, mayReview } from '../drafts/queries.ts'
import type { Membership } from '../http/access.ts'
import { publishesAnything } from '../published/access.ts'

const MOST_SHOWN = 20

/** So many are read at once: some may be about drafts that the member may not open. */
const PORTION = 100

interface ActivityRow {
  readonly id: Id
  readonly kind: ActivityKind
  readonly title: string
  readonly message: string
  readonly createdAt: Time
  /** Null for what is about no draft. */
  readonly draftKind: Draft['kind'] | null
  readonly draftStatus: DraftStatus | null
  readonly sourceId: Id | null
  readonly categoryId: Id | null
  readonly isOwn: 0 | 1
}

/** The newest that the member may know of: drafts are their author's until others decide on them. */
export function listRecentActivities(
  database: Reader,
  membership: Membership,
  workspace: Workspace,
): DashboardActivity[] {
  const mayKnow = (row: ActivityRow) =>
    row.kind !== 'REVIEW_REQUESTED' || mayOpenDraft(row, membership) || mayDecide(row, membership)
  const shown: DashboardActivity[] = []
  for (let before = Number.MAX_SAFE_INTEGER; ; ) {
    const rows = readBefore(database, membership, before)
    shown.push(
      ...rows.filter(mayKnow).flatMap((row) => toDashboardActivity(row, membership, workspace)),
    )
    const last = rows.at(PORTION - 1)
    if (!last || shown.length >= MOST_SHOWN) return shown.slice(0, MOST_SHOWN)
    before = last.id
  }
}

function readBefore(database: Reader, membership: Membership, before: Id): ActivityRow[] {
  const { user, member, workspace, rights } = membership
  const isAdmin = member.role === 'ADMIN'
  // A share names its recipient, and only administrators find what is offered to the workspace. A review request
  // that was taken back is found nowhere.
  return database.all<ActivityRow>`
    SELECT activities.id, activities.kind, activities.title, message,
      activities.created_at AS createdAt, drafts.kind AS draftKind, drafts.status AS draftStatus,
      source_id AS sourceId,
      coalesce(documents.category_id, drafts.category_id) AS categoryId,
      coalesce(author_user_id, actor_user_id) IS ${user.id} AS isOwn
    FROM activities LEFT JOIN drafts ON drafts.id = about_draft_id
      LEFT JOIN documents ON drafts.kind = 'DOCUMENT' AND documents.id = source_id
    WHERE activities.workspace_id = ${workspace.id} AND activities.id < ${before}
      AND activities.kind <> 'REVIEW_CANCELED'
      AND (${publishesAnything(membership)} OR activities.kind <> 'SHARED')
      AND (${isAdmin} OR activities.kind <> 'SHARE_REQUEST_RECEIVED')
      AND (activities.kind <> 'REVIEW_REQUESTED' OR drafts.status <> 'WORKING')
      AND (activities.kind NOT IN ('DRAFT_STARTED', 'DRAFT_SAVED', 'REVIEW_REJECTED', 'REVIEW_REQUESTED')
        OR (drafts.id IS NOT NULL AND (${isAdmin} OR isOwn
          OR (activities.kind = 'REVIEW_REQUESTED' AND ${rights.anywhere('review')}))))
    ORDER BY activities.id DESC LIMIT ${PORTION}`
}

function mayOpenDraft({ isOwn }: ActivityRow, { member }: Membership): boolean {
  return isOwn === 1 || member.role === 'ADMIN'
}

function mayDecide({ draftKind, sourceId, categoryId }: ActivityRow, { rights }: Membership) {
  return draftKind !== null && mayReview(rights, { kind: draftKind, sourceId, categoryId })
}

function toDashboardActivity(
  row: ActivityRow,
  membership: Membership,
  workspace: Workspace,
): DashboardActivity[] {
  const { dashboard } = ACTIVITY_KINDS[row.kind]
  if (!dashboard) return []
  const { type, tone, label, destination } = dashboard
  return [
    {
      id: String(row.id),
      type,
      tone,
      label,
      title: row.title,
      note: row.message,
      timestamp: row.createdAt,
      destination: openMenu(workspace, followDraft(row, membership, destination)),
      method: null,
      endpoint: null,
    },
  ]
}

/**
 * What was approved lies among the documents by now, what was rejected among the drafts of those who may open it. A
 * request waits in the review center only for those who may decide on it; its author finds it among the drafts.
 */
function followDraft(row: ActivityRow, membership: Membership, menu: AppMenuId): AppMenuId {
  if (row.draftStatus === 'MERGED') return 'docs'
  if (row.draftStatus === 'REJECTED' && mayOpenDraft(row, membership)) return 'drafts'
  return menu === 'review-center' && !mayDecide(row, membership) ? 'drafts' : menu
}

/** A menu that the user can't open would end on the dashboard. */
function openMenu(workspace: Workspace, menu: AppMenuId): AppMenuId {
  const { currentUserRole, sampleWorkspace } = workspace
  switch (menu) {
    case 'share-management':
      return currentUserRole === 'ADMIN' && !sampleWorkspace ? menu : 'shared'
    case 'review-center':
      return workspace.canAccessReviewCenter ? menu : 'docs'
    case 'drafts':
      return workspace.canAccessDrafts ? menu : 'docs'
    case 'received-shared':
      return sampleWorkspace ? 'docs' : menu
    case 'git-integration':
      return workspace.canUseGitIntegration ? menu : 'docs'
    default:
      return menu
  }
}
