import type { Id, Time } from '../../contract/api/common.ts'
import type { ProcessedReviewPage } from '../../contract/api/drafts.ts'
import type { Reader } from '../database/database.ts'
import type { DraftKind } from '../documents/proposals.ts'
import type { Membership } from '../http/access.ts'
import { type Draft, mayReview, readDrafts } from './queries.ts'

type Reviewer = { readonly database: Reader } & Pick<Membership, 'workspace' | 'rights'>

/** Requests that wait for the caller's decision; `all` also those that were decided. */
export function listReviews(
  { database, workspace, rights }: Reviewer,
  kind: DraftKind,
  scope: 'pending' | 'all',
): readonly Draft[] {
  const ids = database.all<{ id: Id }>`
    SELECT id FROM drafts
    WHERE workspace_id = ${workspace.id} AND kind = ${kind} AND is_open AND status = 'REVIEW_REQUESTED'
    UNION ALL SELECT id FROM drafts
    WHERE ${scope === 'all'} AND workspace_id = ${workspace.id} AND kind = ${kind} AND NOT is_open`
  return readDrafts(
    database,
    ids.map((row) => row.id),
  ).filter((draft) => mayReview(rights, draft))
}

interface ReviewFilter {
  readonly status?: 'MERGED' | 'REJECTED' | undefined
  readonly actorName?: string | undefined
  readonly title?: string | undefined
  /** Days in Seoul, both included. */
  readonly dateFrom?: string | undefined
  readonly dateTo?: string | undefined
  readonly page: number
  readonly size: number
}

interface DecidedRow {
  readonly id: Id
  readonly kind: DraftKind
  readonly status: 'MERGED' | 'REJECTED'
  readonly username: string
  readonly displayName: string
  readonly title: string
  readonly updatedAt: Time
  readonly sourceId: Id | null
  readonly categoryId: Id | null
}

/** One page of the decided requests, newest first. */
export function searchDecided(
  { database, workspace, rights }: Reviewer,
  kind: DraftKind,
  filter: ReviewFilter,
): ProcessedReviewPage<Draft> {
  const { page, size } = filter
  const decided = database.all<DecidedRow>`
    SELECT drafts.id, kind, status, coalesce(username, 'Git 자동 동기화') AS username,
      coalesce(display_name, '') AS displayName, drafts.title, drafts.updated_at AS updatedAt,
      source_id AS sourceId,
      iif(documents.id IS NULL, drafts.category_id, documents.category_id) AS categoryId
    FROM drafts
      LEFT JOIN accounts ON accounts.id = author_user_id
      LEFT JOIN documents ON kind = 'DOCUMENT' AND documents.id = source_id
    WHERE drafts.workspace_id = ${workspace.id} AND kind = ${kind} AND NOT is_open
    ORDER BY drafts.updated_at DESC, drafts.id DESC`.filter((row) => mayReview(rights, row))
  const matches = decided.filter((row) => matchesFilter(row, filter))
  const end = (page + 1) * size
  return {
    items: readDrafts(
      database,
      matches.slice(page * size, end).map((row) => row.id),
    ),
    totalCount: matches.length,
    overallCount: decided.length,
    page,
    size,
    hasNext: end < matches.length,
  }
}

function matchesFilter(row: DecidedRow, filter: ReviewFilter): boolean {
  const { status, actorName = '', title = '', dateFrom, dateTo } = filter
  const includes = (text: string, part: string) =>
    text.toLowerCase().includes(part.trim().toLowerCase())
  return (
    (status === undefined || row.status === status) &&
    (includes(row.username, actorName) || includes(row.displayName, actorName)) &&
    includes(row.title, title) &&
    (dateFrom === undefined || seoulDay(row.updatedAt) >= dateFrom) &&
    (dateTo === undefined || seoulDay(row.updatedAt) <= dateTo)
  )
}

const SEOUL_OFFSET_MS = 9 * 60 * 60 * 1000

function seoulDay(time: Time): string {
  return new Date(Date.parse(time) + SEOUL_OFFSET_MS).toISOString().slice(0, 10)
}
