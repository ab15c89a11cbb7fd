import type { Category } from '../../../contract/api/categories.ts'
import type { DocumentSummary } from '../../../contract/api/documents.ts'
import { listCategories } from '../../core/api/categories.ts'
import { listDocuments } from '../../core/api/documents.ts'
import { useWorkspaceDeletions, useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { type Loaded, useLoaded } from '../../core/state/useLoaded.ts'

export interface DocumentLists {
  readonly categories: readonly Category[]
  readonly documents: readonly DocumentSummary[]
}

const NO_LISTS: DocumentLists = { categories: [], documents: [] }

/** The categories and documents of the workspace, kept current. */
export function useDocumentLists(): Loaded<DocumentLists> {
  const { workspace } = useScreenContext()
  const lists = useLoaded(
    String(workspace.id),
    (signal) => readDocumentLists(workspace.id, { signal }),
    NO_LISTS,
  )
  useWorkspaceNews('workflow', lists.reload)
  useWorkspaceDeletions(({ deletedCategoryIds, deletedDocumentIds }) =>
    lists.change(({ categories, documents }) => ({
      categories: categories.filter(({ id }) => !deletedCategoryIds.includes(id)),
      documents: documents.filter(({ id }) => !deletedDocumentIds.includes(id)),
    })),
  )
  return lists
}

export async function readDocumentLists(
  workspaceId: number,
  options: { readonly signal?: AbortSignal; readonly fresh?: boolean },
): Promise<DocumentLists> {
  const [categories, documents] = await Promise.all([
    listCategories(workspaceId, options),
    listDocuments(workspaceId, undefined, options),
  ])
  return { categories, documents }
}
