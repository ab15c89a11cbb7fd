import type { Id } from '../../../contract/api/common.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { listCategories } from '../../core/api/categories.ts'
import { listCategoryDrafts } from '../../core/api/categoryDrafts.ts'
import { listDocumentDrafts } from '../../core/api/documentDrafts.ts'
import { listDocuments } from '../../core/api/documents.ts'
import { errorText } from '../../core/errorText.ts'
import type { WorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import { isApiRefusal, isPassingFailure } from '../../core/http/apiError.ts'
import { buildListIndexes, type ListIndexes } from './listIndexes.ts'
import { type ListRows, mergeAnswer, NO_ROWS, rowsWhere } from './rows.ts'

/** The lists at one moment. */
export interface Lists extends ListRows, ListIndexes {
  /** Only `ready` lists say anything, least of all that nothing is there. */
  readonly status: 'loading' | 'ready' | 'failed'
  /** Why the last load failed; `ready` lists are then older ones. */
  readonly failure: string
  /** That load got no answer: the next one may do better. */
  readonly lacksAnswer: boolean
}

export interface ListsStore {
  readonly read: () => Lists
  readonly subscribe: (listener: () => void) => () => void
  /** Ends when the lists are newer than this call, or have a `failure`. */
  readonly reload: () => Promise<void>
  /** Loads again without a sign of it. */
  readonly reloadQuietly: () => void
  /** For rows that are known without asking. A load that began before it is repeated. */
  readonly change: (update: (rows: ListRows) => Partial<ListRows>) => void
  /** What was deleted comes back only if a later load finds it, as after the restore of a backup. */
  readonly forget: (deletion: WorkspaceResourcesDeleted) => void
}

type ListOwner = Pick<Workspace, 'id' | 'scope'>

export function createListsStore(workspace: ListOwner): ListsStore {
  let lists: Lists = {
    ...NO_ROWS,
    ...buildListIndexes([], []),
    status: 'loading',
    failure: '',
    lacksAnswer: false,
  }
  /** Those who have asked since the running load began: the next one is for them. */
  let waiting: (() => void)[] = []
  let isLoading = false
  /** Since the running load began. */
  let wasChanged = false
  const listeners = new Set<() => void>()
  const deleted = { categories: new Set<Id | null>(), documents: new Set<Id | null>() }

  function publish(next: Partial<Lists>): void {
    const { categories = lists.categories, documents = lists.documents } = next
    const isSameTree = categories === lists.categories && documents === lists.documents
    lists = { ...lists, ...next, ...(isSameTree ? null : buildListIndexes(categories, documents)) }
    for (const listener of [...listeners]) listener()
  }

  function withoutDeleted(rows: ListRows): ListRows {
    return {
      categories: rowsWhere(rows.categories, ({ id }) => !deleted.categories.has(id)),
      documents: rowsWhere(rows.documents, ({ id }) => !deleted.documents.has(id)),
      drafts: rowsWhere(rows.drafts, (draft) => !deleted.documents.has(draft.sourceDocumentId)),
      categoryDrafts: rowsWhere(
        rows.categoryDrafts,
        (draft) => !deleted.categories.has(draft.sourceCategoryId),
      ),
    }
  }

  async function load(): Promise<void> {
    isLoading = true
    const served: (() => void)[] = []
    do {
      served.push(...waiting)
      waiting = []
      wasChanged = false
      const before = structuredClone(deleted)
      try {
        const answer = await readRows(workspace)
        // Only a change makes the answer older than the rows shown. Were it dropped for mere news,
        // too, the lists of a busy team would stand still.
        if (wasChanged && lists.status === 'ready') continue
        for (const kind of ['categories', 'documents'] as const) {
          for (const { id } of answer[kind]) if (before[kind].has(id)) deleted[kind].delete(id)
        }
        publish({
          ...mergeAnswer(lists, withoutDeleted(answer)),
          status: 'ready',
          failure: '',
          lacksAnswer: false,
        })
      } catch (error) {
        if (wasChanged || waiting.length > 0) continue
        const why = {
          failure: errorText(error, '문서를 불러오지 못했습니다.'),
          lacksAnswer: isPassingFailure(error),
        }
        const isKept = lists.status === 'ready' && !isApiRefusal(error)
        publish(isKept ? why : { ...NO_ROWS, status: 'failed', ...why })
      }
      for (const end of served.splice(0)) end()
    } while (wasChanged || waiting.length > 0)
    isLoading = false
  }

  return {
    read: () => lists,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    reload: () =>
      new Promise((end) => {
        waiting.push(end)
        if (lists.status === 'failed') publish({ status: 'loading', failure: '' })
        if (!isLoading) void load()
      }),
    reloadQuietly() {
      if (!isLoading) void load()
    },
    change(update) {
      wasChanged = true
      publish(withoutDeleted({ ...lists, ...update(lists) }))
    },
    forget({ deletedCategoryIds, deletedDocumentIds }) {
      for (const id of deletedCategoryIds) deleted.categories.add(id)
      for (const id of deletedDocumentIds) deleted.documents.add(id)
      publish(withoutDeleted(lists))
    },
  }
}

async function readRows({ id, scope }: ListOwner): Promise<ListRows> {
  const options = { fresh: true }
  const [categories, documents, drafts, categoryDrafts] = await Promise.all([
    listCategories(id, options),
    listDocuments(id, undefined, options),
    scope === 'TEAM' ? listDocumentDrafts(id, options) : [],
    scope === 'TEAM' ? listCategoryDrafts(id, options) : [],
  ])
  return { categories, documents, drafts, categoryDrafts }
}
