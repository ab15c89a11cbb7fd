import type { DashboardSummary } from '../../contract/api/dashboard.ts'
import type { Reader } from '../database/database.ts'
import { type Draft, mayReview } from '../drafts/queries.ts'
import type { Membership } from '../http/access.ts'

type DraftCounts = Pick<
  DashboardSummary,
  'activeDraftCount' | 'pendingReviewCount' | 'ownDraftCount' | 'reviewableDraftCount'
>

/** What the team has under way, and what of it the member finds in the menus for drafts and reviews. */
export function countDrafts(
  database: Reader,
  { workspace, member, user, rights }: Membership,
): DraftCounts {
  const requests = database.all<Pick<Draft, 'kind' | 'sourceId' | 'categoryId'>>`
    SELECT kind, source_id AS sourceId,
      coalesce(documents.category_id, drafts.category_id) AS categoryId
    FROM drafts LEFT JOIN documents ON kind = 'DOCUMENT' AND documents.id = source_id
    WHERE drafts.workspace_id = ${workspace.id} AND is_open AND status = 'REVIEW_REQUESTED'`
  // The list of drafts has one row for all drafts of a document.
  const unfinished = database.only<Pick<DraftCounts, 'activeDraftCount' | 'ownDraftCount'>>`
    SELECT count(*) AS activeDraftCount,
      count(DISTINCT kind || coalesce(source_id, -id))
        FILTER (WHERE ${member.role === 'ADMIN'} OR author_user_id = ${user.id}) AS ownDraftCount
    FROM drafts WHERE workspace_id = ${workspace.id} AND is_open AND status <> 'REVIEW_REQUESTED'`
  return {
    activeDraftCount: unfinished.activeDraftCount,
    ownDraftCount: rights.anywhere('edit') ? unfinished.ownDraftCount : 0,
    pendingReviewCount: requests.length,
    reviewableDraftCount: requests.filter((request) => mayReview(rights, request)).length,
  }
}
