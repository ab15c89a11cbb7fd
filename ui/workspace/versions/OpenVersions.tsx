/*
 * Mounts the version dialog that matches the kind of record open on the page. Both dialogs share
 * the page, the rights and a close handler that goes back to the page.
 */
import type { Id } from '../../../contract/api/common.ts'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { closeDialog, type Page } from '../page/page.ts'
import type { Open } from '../page/pageState.ts'
import type { Rights } from '../page/rights.ts'
import { CategoryVersionDialog } from './CategoryVersionDialog.tsx'
import { DocumentVersionDialog } from './DocumentVersionDialog.tsx'

export interface OpenVersionsProps {
  readonly page: Page
  readonly open: Open
  readonly versionId: Id | null
  readonly rights: Rights
}

/** The version dialog of what is open. A draft has none. */
export function OpenVersions({ page, open, versionId, rights }: OpenVersionsProps) {
  const shared = { page, rights, onClose: () => closeDialog(page) }
  switch (open.kind) {
    // The key joins both ids, so another document or another requested version mounts a fresh
    // dialog instead of reaching one that holds state for the last. A title typed but not saved is
    // shown; a blank one falls back to the record's.
    case 'document':
      return (
        <DialogPortal key={`${open.record.id} ${versionId}`}>
          <DocumentVersionDialog
            {...shared}
            document={open.record}
            title={open.form.title.trim() || open.record.title}
            versionId={versionId}
          />
        </DialogPortal>
      )
    case 'category':
      return (
        <DialogPortal key={open.record.id}>
          <CategoryVersionDialog {...shared} category={open.record} />
        </DialogPortal>
      )
    default:
      return null
  }
}
