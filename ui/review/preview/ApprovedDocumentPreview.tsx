import type { DocumentVersionDetail } from '../../../contract/api/documents.ts'
import type { DocumentDraftDetail } from '../../../contract/api/drafts.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import {
  blankSnapshot,
  DocumentVersionDiff,
} from '../../editors/comparison/DocumentVersionDiff.tsx'
import { isGitAutoSyncMerge } from '../gitApproval.ts'
import { ReviewPreviewSection } from './ReviewPreviewSection.tsx'

interface ApprovedDocumentPreviewProps {
  readonly draft: DocumentDraftDetail
  /** Without one nothing is marked, unless the document is new: then everything is. */
  readonly baseline: DocumentVersionDetail | null
}

export function ApprovedDocumentPreview({ draft, baseline }: ApprovedDocumentPreviewProps) {
  const t = useTranslator()
  const current = { ...draft, status: draft.documentStatus }
  const isNewDocument = draft.sourceDocumentId === null
  const isDeletion = isGitAutoSyncMerge(draft) && draft.changedSections.length === 0
  const effect = isNewDocument ? '새 문서로 생성' : isDeletion ? '삭제됨' : '공식 문서에 반영'
  return (
    <ReviewPreviewSection
      status={draft.status}
      title={t('승인 후 문서 미리보기')}
      description={t('승인하면 공식 문서함에 표시될 최종 문서 상태입니다.')}
    >
      <DocumentVersionDiff
        place="review"
        current={current}
        previous={isNewDocument ? blankSnapshot(current) : baseline}
        contextLabel={t(draft.status === 'REJECTED' ? '반려::state' : effect)}
      />
    </ReviewPreviewSection>
  )
}
