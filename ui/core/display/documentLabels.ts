import type { DocumentStatus, DocumentType } from '../../../contract/api/documents.ts'
import type { DraftStatus } from '../../../contract/api/drafts.ts'
import type { BodyFormat } from '../../../contract/api/rows.ts'
import { translate } from '../language/translate.ts'

export function documentTypeLabel(type: DocumentType | null | undefined): string {
  switch (type) {
    case 'TEXT':
      return translate('일반 문서')
    case 'INTERFACE':
      return translate('인터페이스 명세')
    case 'API':
    case null:
    case undefined:
      return translate('API 문서::type')
  }
}

export function documentStatusLabel(status: DocumentStatus | null | undefined): string {
  switch (status) {
    case 'PUBLISHED':
      return translate('정식 문서')
    case 'REVIEW_REQUESTED':
      return translate('검토 요청::state')
    default:
      return translate('임시저장')
  }
}

export function bodyFormatLabel(format: BodyFormat): string {
  return format === 'NONE' ? translate('없음') : format
}

export function isNonDraftStatus(status: DocumentStatus | null | undefined): boolean {
  return status !== 'DRAFT'
}

export function draftReviewStateLabel(status: DraftStatus | null | undefined): string {
  switch (status) {
    case 'REVIEW_REQUESTED':
      return translate('검토 요청::state')
    case 'REJECTED':
      return translate('반려::state')
    case 'MERGED':
      return translate('반영 완료')
    default:
      return translate('작업중')
  }
}
