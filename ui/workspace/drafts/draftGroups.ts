import type { Category } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { CategoryDraft, DocumentDraft, DraftStatus } from '../../../contract/api/drafts.ts'
import { toEpochMillis } from '../../core/display/dates.ts'
import { hasSearchTerms, matchesSearchTerms } from '../../core/display/searchTerms.ts'
import { translate } from '../../core/language/translate.ts'
import { categoryPathNames } from '../../model/categoryTree.ts'
import type { ListRows } from '../lists/rows.ts'
import type { Target } from '../page/pageState.ts'

/** The drafts of one document or category, which are one entry of the list. */
export type DraftGroup =
  GroupOf<'document-draft', DocumentDraft> | GroupOf<'category-draft', CategoryDraft>

interface GroupOf<Kind, Draft> {
  readonly kind: Kind
  readonly key: string
  /** The one that the entry shows and opens. */
  readonly shown: Draft
  readonly draftIds: readonly Id[]
}

type DraftRows = Pick<ListRows, 'drafts' | 'categoryDrafts'>

export type DraftStatusFilter = 'all' | DraftStatus

export const DRAFT_STATUS_FILTERS: readonly DraftStatusFilter[] = [
  'all',
  'REVIEW_REQUESTED',
  'WORKING',
  'REJECTED',
  'MERGED',
]

/** What the list shows under each filter. */
export function groupDrafts(
  rows: DraftRows,
  username: string,
): Readonly<Record<DraftStatusFilter, readonly DraftGroup[]>> {
  const under = (filter: DraftStatusFilter) => groupsUnder(filter, rows, username)
  return {
    all: under('all'),
    REVIEW_REQUESTED: under('REVIEW_REQUESTED'),
    WORKING: under('WORKING'),
    REJECTED: under('REJECTED'),
    MERGED: under('MERGED'),
  }
}

/**
 * Of each kind the newest first. A draft of a new document is a group of its own. Work of the user's own that is
 * still open comes before whatever colleagues did with the same document.
 */
export function groupsUnder(
  filter: DraftStatusFilter,
  { drafts, categoryDrafts }: DraftRows,
  username: string,
): readonly DraftGroup[] {
  const matches = ({ status }: DocumentDraft | CategoryDraft) =>
    filter === 'all' || status === filter
  const comesFirst = ({ actorName, status }: DocumentDraft | CategoryDraft) =>
    actorName === username && status !== 'MERGED'
  return [
    ...groupsOf('document-draft', drafts.filter(matches), comesFirst, ({ id, sourceDocumentId }) =>
      sourceDocumentId === null ? `draft:${id}` : `source:${sourceDocumentId}`,
    ),
    ...groupsOf(
      'category-draft',
      categoryDrafts.filter(matches),
      comesFirst,
      (draft) => `category:${draft.sourceCategoryId}`,
    ),
  ]
}

export function holdsDraft(group: DraftGroup, target: Target | null): boolean {
  return target?.kind === group.kind && group.draftIds.includes(target.id)
}

/** Of the approved drafts of a document only the newest is listed: it stands for an older one that is open. */
export function listedTarget(
  groups: ReturnType<typeof groupDrafts>,
  target: Target | null,
  sourceId: Id | null,
): Target | null {
  if (!target || sourceId === null) return target
  if (groups.all.some((group) => holdsDraft(group, target))) return target
  const newest = groups.MERGED.find(
    (group) => group.kind === target.kind && sourceOf(group) === sourceId,
  )
  return newest ? { kind: newest.kind, id: newest.shown.id } : target
}

function sourceOf({ kind, shown }: DraftGroup): Id | null {
  return kind === 'document-draft' ? shown.sourceDocumentId : shown.sourceCategoryId
}

/** For `groupsUnder`, so that a later draft of the same document hides none that the search finds. */
export function searchDrafts(
  rows: DraftRows,
  search: string,
  categories: readonly Category[],
): DraftRows {
  if (!hasSearchTerms(search)) return rows
  const paths = new Map<Id | null, string>()
  const pathOf = (id: Id | null) => {
    const path =
      paths.get(id) ?? (categoryPathNames(categories, id).join(' / ') || translate('미분류'))
    paths.set(id, path)
    return path
  }
  const matches = (draft: DocumentDraft | CategoryDraft, ...names: readonly (string | null)[]) => {
    // The backend names the sections in Korean; a reader of English knows them by other words.
    const sections = draft.changedSections.flatMap((name) => [name, translate(name)])
    const status = draftStatusLabel(draft.status)
    return matchesSearchTerms(search, ...names, draft.actorName, status, ...sections)
  }
  return {
    drafts: rows.drafts.filter((draft) => {
      const { sourceDocumentTitle, categoryId, method, endpoint } = draft
      return matches(draft, sourceDocumentTitle, pathOf(categoryId), method, endpoint)
    }),
    categoryDrafts: rows.categoryDrafts.filter((draft) =>
      matches(draft, draft.name, draft.sourceCategoryName),
    ),
  }
}

/** Those of `found` that are still whole are the same as in `all`, so that typing draws few rows anew. */
export function reuseGroups(
  all: readonly DraftGroup[],
  found: readonly DraftGroup[],
): readonly DraftGroup[] {
  const known = new Map(all.map((group) => [group.key, group]))
  return found.map((group) => {
    const whole = known.get(group.key)
    return whole?.draftIds.length === group.draftIds.length ? whole : group
  })
}

export function draftStatusLabel(status: DraftStatusFilter): string {
  switch (status) {
    case 'all':
      return translate('전체')
    case 'WORKING':
      return translate('작업중')
    case 'REVIEW_REQUESTED':
      return translate('검토요청')
    case 'REJECTED':
      return translate('반려::state')
    case 'MERGED':
      return translate('승인::state')
  }
}

function groupsOf<const Kind, Draft extends DocumentDraft | CategoryDraft>(
  kind: Kind,
  drafts: readonly Draft[],
  comesFirst: (draft: Draft) => boolean,
  keyOf: (draft: Draft) => string,
): GroupOf<Kind, Draft>[] {
  const groups = new Map<string, GroupOf<Kind, Draft>>()
  for (const draft of drafts.toSorted(compareDraftsByRecency)) {
    const key = keyOf(draft)
    const { shown = draft, draftIds = [] } = groups.get(key) ?? {}
    groups.set(key, {
      kind,
      key,
      shown: comesFirst(draft) && !comesFirst(shown) ? draft : shown,
      draftIds: [...draftIds, draft.id],
    })
  }
  return [...groups.values()]
}

function compareDraftsByRecency<Draft extends DocumentDraft | CategoryDraft>(a: Draft, b: Draft) {
  return (toEpochMillis(b.updatedAt) ?? 0) - (toEpochMillis(a.updatedAt) ?? 0) || b.id - a.id
}
