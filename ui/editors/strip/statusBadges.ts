import type { DocumentStatus } from '../../../contract/api/documents.ts'
import type { DraftStatus } from '../../../contract/api/drafts.ts'

/** The tone of a status, for the `className` of a `Badge`; the neutral one needs no class. */
export function documentStatusBadgeClass(status: DocumentStatus | null | undefined): string {
  switch (status) {
    case 'PUBLISHED':
      return 'app-badge-success'
    case 'REVIEW_REQUESTED':
      return 'app-badge-warning'
    default:
      return ''
  }
}

export function draftStatusBadgeClass(status: DraftStatus | null | undefined): string {
  switch (status) {
    case 'MERGED':
      return 'app-badge-success'
    case 'REVIEW_REQUESTED':
      return 'app-badge-warning'
    case 'REJECTED':
      return 'app-badge-danger'
    default:
      return ''
  }
}
