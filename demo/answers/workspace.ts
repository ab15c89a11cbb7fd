/*
 * Gives the signed-in user, the workspace usage and the dashboard numbers. Sizes of the store's
 * lists are read at each call and change with the visit, while members, activities and a few
 * counts are fixed by the story.
 */
import type { CurrentUser } from '../../contract/api/account.ts'
import type { DashboardSummary } from '../../contract/api/dashboard.ts'
import type { WorkspaceUsage } from '../../contract/api/workspaces.ts'
import { store } from '../store.ts'
import { RECENT_ACTIVITIES } from '../story/news.ts'
import { DEMO_USER, MEMBERS, WORKSPACE } from '../story/people.ts'
import { isPublished } from './published.ts'
import { isInReview, isUnfinished } from './reviews.ts'

export function createDemoUser(): CurrentUser {
  // A shallow copy, so that replacing a field of the answer leaves DEMO_USER as it was.
  return { ...DEMO_USER }
}

/** As if they had been saved. */
export function demoWorkspaceUsage(): WorkspaceUsage {
  return {
    workspaceId: WORKSPACE.id,
    documentCount: store.documents.length,
    memberCount: MEMBERS.length,
    pendingInvitationCount: 1,
    publicLinkCount: store.publicLinks.length,
    memberUserIds: MEMBERS.map(({ userId }) => userId),
  }
}

export function demoDashboardSummary(): DashboardSummary {
  const { categories, documents, documentDrafts, categoryDrafts, publicLinks } = store
  const drafts = [...documentDrafts, ...categoryDrafts]
  // Counted once and used for three of the fields below, which therefore move together.
  const inReview = drafts.filter(isInReview).length
  // Rejected drafts are in ownDraftCount but not in activeDraftCount. With 2 WORKING, 1 REJECTED
  // and 3 in review, active is 2 + 3 = 5, own is 2 + 1 = 3, and pending and reviewable are 3 each.
  return {
    categoryCount: categories.length,
    documentCount: documents.length,
    publishedDocumentCount: documents.filter(isPublished).length,
    firstSaveNeededDocumentCount: 0,
    publishReadyDocumentCount: 1,
    uncategorizedDocumentCount: documents.filter(({ categoryId }) => categoryId === null).length,
    activeDraftCount: drafts.filter(({ status }) => status === 'WORKING').length + inReview,
    pendingReviewCount: inReview,
    ownDraftCount: drafts.filter(isUnfinished).length,
    reviewableDraftCount: inReview,
    receivedDocumentCount: 1,
    receivedUpdateCount: 1,
    activePublicLinkCount: publicLinks.length,
    pendingReceivedShareRequestCount: 0,
    memberCount: MEMBERS.length,
    pendingInvitationCount: 1,
    members: MEMBERS,
    recentActivities: RECENT_ACTIVITIES,
  }
}
