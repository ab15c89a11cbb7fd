import type { Category } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentSummary } from '../../../contract/api/documents.ts'
import type { CategoryDraft, DocumentDraft } from '../../../contract/api/drafts.ts'
import { isBeingCreated } from './listIndexes.ts'

export interface ListRows {
  readonly categories: readonly Category[]
  readonly documents: readonly DocumentSummary[]
  /** Empty in a personal workspace, as are the drafts of categories. */
  readonly drafts: readonly DocumentDraft[]
  readonly categoryDrafts: readonly CategoryDraft[]
}

export const NO_ROWS: ListRows = { categories: [], documents: [], drafts: [], categoryDrafts: [] }

interface Identified {
  readonly id: Id
}

let lastProvisionalId = 0

/** For a row that is being created; it never meets an id of the backend. */
export function provisionalId(): Id {
  lastProvisionalId -= 1
  return lastProvisionalId
}

/** The list with the row in the place of its namesake, or at its end. */
export function withRow<Row extends Identified>(rows: readonly Row[], row: Row): readonly Row[] {
  return rows.some(({ id }) => id === row.id)
    ? rows.map((other) => (other.id === row.id ? row : other))
    : [...rows, row]
}

export function withoutRow<Row extends Identified>(rows: readonly Row[], id: Id): readonly Row[] {
  return rowsWhere(rows, (row) => row.id !== id)
}

/** The same list if all rows stay, so that nothing is worked out from it again. */
export function rowsWhere<Row>(rows: readonly Row[], stays: (row: Row) => boolean): readonly Row[] {
  return rows.every(stays) ? rows : rows.filter(stays)
}

/** The answer, in which whatever is unchanged keeps its identity and so is not drawn again. */
export function mergeAnswer(shown: ListRows, answer: ListRows): ListRows {
  return {
    categories: mergeList(shown.categories, answer.categories),
    documents: mergeList(shown.documents, answer.documents),
    drafts: mergeList(shown.drafts, answer.drafts),
    categoryDrafts: mergeList(shown.categoryDrafts, answer.categoryDrafts),
  }
}

function mergeList<Row extends Identified>(shown: readonly Row[], answer: readonly Row[]) {
  const shownById = new Map(shown.map((row) => [row.id, row]))
  const rows = answer
    .map((row) => {
      const known = shownById.get(row.id)
      return known && isSameRow(known, row) ? known : row
    })
    .concat(shown.filter(isBeingCreated))
  return rows.length === shown.length && rows.every((row, index) => row === shown[index])
    ? shown
    : rows
}

/** By member, of which only few are lists: to print thousands of rows would hold up who is typing. */
function isSameRow<Row extends Identified>(known: Row, row: Row): boolean {
  for (const name in row) {
    const [before, now] = [known[name], row[name]]
    if (before !== now && JSON.stringify(before) !== JSON.stringify(now)) return false
  }
  return Object.keys(known).length === Object.keys(row).length
}
