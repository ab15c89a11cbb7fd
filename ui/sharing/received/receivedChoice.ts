import type { RecentWorkReport } from '../../core/screens/recentWork.ts'
import {
  type ReceivedDocument,
  receivedAncestorKeys,
  receivedBranchKey,
  receivedDocumentKey,
  senderNameOf,
  senderOfBranch,
} from '../../editors/published/receivedCategories.ts'
import type { TreeReading } from '../../editors/published/useTreeReading.ts'

type Chosen = Pick<TreeReading<ReceivedDocument>, 'document' | 'category'>

/** The branches that have to be open for what is chosen to be seen. */
export function branchesAbove({ document, category }: Chosen): readonly string[] {
  if (document) return receivedAncestorKeys(document.sourceWorkspaceId, document.categoryPath)
  return category ? receivedAncestorKeys(senderOfBranch(category.key), category.path) : []
}

export function recentWorkOf({ document, category }: Chosen): RecentWorkReport | null {
  if (document) {
    const { id, sourceWorkspaceId, categoryPath } = document
    const categoryKey =
      categoryPath.length > 0 ? receivedBranchKey(sourceWorkspaceId, categoryPath) : undefined
    return {
      menu: 'received-shared',
      kind: 'received-document',
      label: document.title,
      detail: document.sourceWorkspaceName,
      targetKey: receivedDocumentKey(id),
      restore: { publishedDocumentId: id, categoryKey },
    }
  }
  if (!category) return null
  return {
    menu: 'received-shared',
    kind: 'received-category',
    label: category.name,
    detail: senderNameOf(category),
    targetKey: `received-category:${category.key}`,
    restore: { categoryKey: category.key },
  }
}
