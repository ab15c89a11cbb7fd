import { translate } from '../../core/language/translate.ts'
import type { DocsViewState } from '../../core/screens/docsViewState.ts'
import type {
  DocsSidebarMode,
  RecentWorkReport,
  RecentWorkRestore,
} from '../../core/screens/recentWork.ts'
import { holdTurn, markReopened, type Page } from './page.ts'
import {
  isDraft,
  isOpened,
  isSameTarget,
  keyOf,
  type Open,
  type Opened,
  sourcesOf,
  type Target,
  targetOf,
} from './pageState.ts'
import { showUnasked } from './show.ts'

/** How the open thing appears among the recent work. */
export function recentWorkOf(open: Opened, sidebarMode: DocsSidebarMode): RecentWorkReport {
  const { id } = open.record
  const { categoryId } = sourcesOf(open)
  const menu = sidebarMode === 'drafts' ? 'drafts' : 'docs'
  const common = { kind: open.kind, targetKey: keyOf(open), menu } as const
  switch (open.kind) {
    case 'document':
      return {
        ...common,
        label: open.record.title,
        detail: 'API 문서',
        restore: { sidebarMode, categoryId, documentId: id },
      }
    case 'category':
      return {
        ...common,
        label: open.record.name,
        detail: '카테고리',
        restore: { sidebarMode, categoryId },
      }
    case 'document-draft':
      return {
        ...common,
        menu: 'drafts',
        label: open.record.title || translate('문서 수정본'),
        detail: '변경안',
        restore: { sidebarMode: 'drafts', categoryId, documentDraftId: id },
        sourceDocumentId: open.record.sourceDocumentId,
      }
    case 'category-draft':
      return {
        ...common,
        menu: 'drafts',
        label: open.record.name || translate('카테고리 수정본'),
        detail: '변경안',
        restore: { sidebarMode: 'drafts', categoryId, categoryDraftId: id },
      }
  }
}

/** Reopens a target, and a version of it. The frame has asked about unsaved edits. */
export async function restoreRecentWork(page: Page, restore: RecentWorkRestore): Promise<void> {
  const target = restoredTarget(restore)
  if (!target) return
  const { open } = page.read()
  const versionId = target.kind === 'document' ? (restore.documentVersionId ?? null) : null
  const isThere = isOpened(open) && isSameTarget(targetOf(open), target)
  if (isThere && isDraft(open)) markReopened(page)
  if (!isThere && !(await showUnasked(page, target))) return
  if (versionId !== null) holdTurn(page).set({ dialog: { name: 'versions', versionId } })
}

export function viewStateOf(open: Open): DocsViewState {
  const { categoryId, documentId } = sourcesOf(open)
  const draftId = open.kind === 'document-draft' ? open.record.id : null
  const categoryDraftId = open.kind === 'category-draft' ? open.record.id : null
  return {
    selectedCategoryId: categoryId,
    selectedDocumentId: documentId,
    selectedDraftId: draftId,
    selectedCategoryDraftId: categoryDraftId,
    selectedDraftKind: draftId !== null ? 'document' : categoryDraftId !== null ? 'category' : null,
    documentMode: isOpened(open) ? open.mode : 'view',
  }
}

function restoredTarget(restore: RecentWorkRestore): Target | null {
  const candidates = [
    ['document', restore.documentId],
    ['document-draft', restore.documentDraftId],
    ['category-draft', restore.categoryDraftId],
    ['category', restore.categoryId],
  ] as const
  for (const [kind, id] of candidates) if (id != null) return { kind, id }
  return null
}
