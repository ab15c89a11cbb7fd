import { type ReactNode, useMemo } from 'react'
import type { CategoryDetail } from '../../../contract/api/categories.ts'
import type { CategoryDraftDetail } from '../../../contract/api/drafts.ts'
import type { Message } from '../../core/message.ts'
import { useLateComponent } from '../../core/state/useLateComponent.ts'
import { useLists } from '../lists/WorkspaceLists.tsx'
import { isEditableStatus } from '../page/kinds.ts'
import type { Page } from '../page/page.ts'
import type { CategoryKind, Opened } from '../page/pageState.ts'
import type { Rights } from '../page/rights.ts'
import { useChange } from './useChange.ts'
import { EditorNotice } from './WorkAreaNotice.tsx'

interface CategoryViewProps {
  readonly page: Page
  readonly open: Opened<CategoryKind>
  readonly rights: Rights
  readonly isUnsaved: boolean
  readonly byline: string
  readonly message: Message
  readonly actions: ReactNode
}

/**
 * Kept outside the component, so the loader is the same function on every render.
 */
const loadPanel = async () =>
  (await import('../../editors/category/CategorySettingsPanel.tsx')).CategorySettingsPanel

/** A category or its draft. In a team only a draft in its author's hands can be edited. */
export function CategoryView(props: CategoryViewProps) {
  const { page, open, rights, isUnsaved, byline, message, actions } = props
  const { Component: Panel, hasFailed, retry } = useLateComponent(loadPanel)
  const change = useChange(page, open.kind, open.formKey)
  const { documents } = useLists()
  const draft = open.kind === 'category-draft' ? open.record : null
  // For a draft this is the official category it belongs to, not the draft, so inherited values
  // come from what is in force.
  const detail = open.kind === 'category' ? open.record : (open.category ?? standInFor(open.record))
  // Counted from the workspace lists, not taken from the record's own `documentCount`, so it
  // follows the lists as they change.
  const documentCount = useMemo(
    () => documents.filter(({ categoryId }) => categoryId === detail.id).length,
    [documents, detail.id],
  )
  // Must come after all hooks, since their number may not differ between the render that waits and
  // the one that has the panel.
  if (!Panel) return <EditorNotice hasFailed={hasFailed} onRetry={retry} />

  // Who loses the right while typing can finish the sentence, and save it.
  const canEditDraft = rights.canEditCategory || isUnsaved
  // A draft goes by its status in either scope; an official category is locked only in a team
  // workspace.
  const readOnly = draft ? !isEditableStatus(draft.status) : page.workspace.scope === 'TEAM'
  return (
    <Panel
      // What is only read keeps its place when a colleague's change arrives.
      key={readOnly ? 'read' : open.formKey}
      workspaceName={page.workspace.name}
      categoryDetail={detail}
      documentCount={documentCount}
      form={open.form}
      change={change}
      canManageCategory={draft ? canEditDraft : rights.canManageCategories}
      readOnly={readOnly}
      categoryStatus={draft?.status}
      reviewComment={draft?.reviewComment}
      rejectionReason={draft?.status === 'REJECTED' ? draft.rejectionReason : null}
      replacedSections={draft?.replacedSections}
      byline={byline}
      message={message}
      actions={actions}
    />
  )
}

/** For a draft whose official category cannot be read: nothing is inherited. */
function standInFor(draft: CategoryDraftDetail): CategoryDetail {
  // The spread comes first so that the fields below win. A draft with id 31 and source category 7
  // gets id 7, which the document count relies on; a draft without a source gets 0. The draft's
  // own URL and headers count as the effective ones.
  return {
    ...draft,
    id: draft.sourceCategoryId ?? 0,
    documentCount: 0,
    effectiveBaseUrl: draft.baseUrl,
    baseUrlInherited: false,
    baseUrlSourceCategoryId: null,
    baseUrlSourceCategoryName: null,
    effectiveHeaders: draft.headers,
    headersInherited: false,
    guideTrail: [],
    canEdit: false,
  }
}
