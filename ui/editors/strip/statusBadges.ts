import type { DocumentStatus } from '../../../contract/api/documents.ts'
import type { DraftStatus } from '../../../contract/api/drafts.ts'
import type { BadgeTone } from '../../core/components/Badge.tsx'

export function documentStatusTone(status: DocumentStatus | null | undefined): BadgeTone {
  switch (status) {
    case 'PUBLISHED':
      return 'success'
    case 'REVIEW_REQUESTED':
      return 'warning'
    default:
      return 'neutral'
  }
}

export function draftStatusTone(status: DraftStatus | null | undefined): BadgeTone {
  switch (status) {
    case 'MERGED':
      return 'success'
    case 'REVIEW_REQUESTED':
      return 'warning'
    case 'REJECTED':
      return 'danger'
    default:
      return 'neutral'
  }
}
