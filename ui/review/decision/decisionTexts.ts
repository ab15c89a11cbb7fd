import { draftReviewStateLabel } from '../../core/display/documentLabels.ts'
import { translate } from '../../core/language/translate.ts'
import type { Proposal } from '../detail/useReviewDetail.ts'
import { isGitAutoSyncMerge } from '../gitApproval.ts'
import { REVIEW_KINDS } from '../kinds.ts'

/** What an approval will do, or what became of the request. */
export function decisionTexts(proposal: Proposal): { caption: string; text: string } {
  const { kind, draft } = proposal
  if (kind === 'documents' && isGitAutoSyncMerge(draft)) {
    return {
      caption: translate('Git 자동 반영 완료'),
      text: translate(
        'Git 커밋의 변경을 자동 승인하여 문서에 반영했습니다. 변경 전후 내용과 커밋 정보를 확인할 수 있습니다.',
      ),
    }
  }
  return {
    caption:
      draft.status === 'REVIEW_REQUESTED'
        ? translate('승인 시 반영 범위')
        : draftReviewStateLabel(draft.status),
    text: translate(stateText(proposal)),
  }
}

function stateText({ kind, draft }: Proposal): string {
  switch (draft.status) {
    case 'REVIEW_REQUESTED':
      return kind === 'documents' && draft.sourceDocumentId === null
        ? '승인하면 새 공식 문서가 문서함에 생성됩니다.'
        : REVIEW_KINDS[kind].approvalEffect
    case 'MERGED':
      return REVIEW_KINDS[kind].approvedState
    case 'REJECTED':
      return '이 검토 요청은 반려되어 작업자가 수정 후 다시 검토 요청할 수 있습니다.'
    case 'WORKING':
      return REVIEW_KINDS[kind].whoDecides
  }
}
