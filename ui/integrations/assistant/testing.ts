import type { AiChangeProposal, AiNavigationShortcut } from '../../../contract/ai.ts'
import type { AppMenuId } from '../../../contract/menus.ts'

/** Changes nothing of document 12. */
export function aProposal(values: Partial<AiChangeProposal> = {}): AiChangeProposal {
  return {
    type: 'UPDATE_DOCUMENT',
    reason: 'clearer',
    documentId: 12,
    categoryName: null,
    parentCategoryId: null,
    title: null,
    description: null,
    method: null,
    endpoint: null,
    changeCategory: false,
    categoryId: null,
    ...values,
  }
}

export function aShortcut(
  target: AppMenuId,
  values: Partial<AiNavigationShortcut> = {},
): AiNavigationShortcut {
  return { target, label: '', description: '', documentId: null, versionId: null, ...values }
}
