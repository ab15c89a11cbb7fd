import type { Id } from '../../contract/api/common.ts'
import type {
  CategoryDraft,
  CategoryDraftDetail,
  DocumentDraft,
  DocumentDraftDetail,
} from '../../contract/api/drafts.ts'
import {
  formatNearTime,
  formatSeoulDate,
  type ServerTime,
  toEpochMillis,
} from '../core/display/dates.ts'

export type ReviewTargetKind = 'documents' | 'categories'

export type ReviewTypeFilter = 'all' | ReviewTargetKind

interface Entry<Kind extends ReviewTargetKind, Draft> {
  readonly key: string
  readonly title: string
  readonly kind: Kind
  readonly draft: Draft
}

/** A request for review as the lists show it. */
export type ReviewQueueEntry =
  Entry<'documents', DocumentDraft> | Entry<'categories', CategoryDraft>

/** The same with all that is proposed. */
export type ReviewRequest =
  Entry<'documents', DocumentDraftDetail> | Entry<'categories', CategoryDraftDetail>

/** Names a request that may be in no list. */
export interface ReviewName {
  readonly kind: ReviewTargetKind
  readonly id: Id
}

export type ReviewCounts = Readonly<Record<ReviewTypeFilter, number>>

export const NO_ENTRIES: readonly ReviewQueueEntry[] = []

/** Drafts of the two kinds may have the same id. */
export function entryKey(kind: ReviewTargetKind, id: Id): string {
  return `${kind}:${id}`
}

export function entryName(key: string): ReviewName {
  const [kind, id] = key.split(':')
  return { kind: kind === 'categories' ? kind : 'documents', id: Number(id) }
}

/** Newest first; at equal times documents stand before categories. */
export function toEntries(
  documents: readonly DocumentDraft[],
  categories: readonly CategoryDraft[],
): readonly ReviewQueueEntry[] {
  return [...documents.map(documentEntry), ...categories.map(categoryEntry)].sort(
    compareDraftsByUpdatedAt,
  )
}

export function filterEntries(
  entries: readonly ReviewQueueEntry[],
  typeFilter: ReviewTypeFilter,
  search = '',
): readonly ReviewQueueEntry[] {
  const term = search.trim().toLocaleLowerCase()
  return entries.filter(
    ({ kind, title, draft }) =>
      (typeFilter === 'all' || typeFilter === kind) &&
      `${title} ${draft.actorName}`.toLocaleLowerCase().includes(term),
  )
}

export function countEntries(entries: readonly ReviewQueueEntry[]): ReviewCounts {
  const documents = entries.filter(({ kind }) => kind === 'documents').length
  return { all: entries.length, documents, categories: entries.length - documents }
}

const DAY_AND_TIME = {
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
} as const

export function formatReviewDateTime(time: ServerTime): string {
  return formatSeoulDate(time, { year: 'numeric', ...DAY_AND_TIME })
}

/** Of a row in the list. */
export function formatReviewRowTime(time: ServerTime): string {
  return formatNearTime(time, DAY_AND_TIME)
}

export function documentEntry<Draft extends DocumentDraft>(
  draft: Draft,
): Entry<'documents', Draft> {
  const kind = 'documents'
  return { kind, draft, key: entryKey(kind, draft.id), title: draft.sourceDocumentTitle }
}

export function categoryEntry<Draft extends CategoryDraft>(
  draft: Draft,
): Entry<'categories', Draft> {
  const kind = 'categories'
  return { kind, draft, key: entryKey(kind, draft.id), title: draft.name }
}

function compareDraftsByUpdatedAt(a: ReviewQueueEntry, b: ReviewQueueEntry): number {
  return (toEpochMillis(b.draft.updatedAt) ?? 0) - (toEpochMillis(a.draft.updatedAt) ?? 0)
}
