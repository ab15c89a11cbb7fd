import { useState } from 'react'
import { MemoField } from '../../core/components/MemoField.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../core/dialogs/FormActions.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useUnsentText } from '../../core/state/unsentTexts.ts'
import { colleagueBehind, draftName } from '../operations/draftKinds.ts'
import { requestReview } from '../operations/drafts.ts'
import type { Page } from '../page/page.ts'
import { type DraftKind, keyOf, type Opened } from '../page/pageState.ts'
import { CategoryImpact } from './CategoryImpact.tsx'

const TEXTS = {
  'document-draft': {
    fieldId: 'draft-review-comment',
    eyebrow: '검토 요청',
    description: '변경 검토와 승인 반영 버전에 함께 남길 메모를 입력해 주세요.',
    placeholder: '예: 응답 필드명과 오류 케이스를 정리했으니 우선 확인 부탁드립니다.',
  },
  'category-draft': {
    fieldId: 'category-draft-review-comment',
    eyebrow: '카테고리 검토 요청',
    description: '카테고리 설정과 안내문 변경 의도를 변경 검토에 남길 메모로 정리해 주세요.',
    placeholder:
      '예: 공통 인증 헤더를 정리했고, 하위 문서 안내 문구도 함께 최신 기준으로 수정했습니다.',
  },
}

interface ReviewRequestDialogProps {
  readonly page: Page
  readonly open: Opened<DraftKind>
  readonly isBusy: boolean
  readonly onClose: () => void
}

/** Asks for the memo of a request for review, which begins with that of the last one. */
export function ReviewRequestDialog({ page, open, isBusy, onClose }: ReviewRequestDialogProps) {
  const t = useTranslator()
  const [memo, setMemo] = useUnsentText(keyOf(open), open.record.reviewComment ?? '')
  const [failure, setFailure] = useState<string | null>(null)
  const texts = TEXTS[open.kind]
  const categoryId = open.kind === 'category-draft' ? open.record.sourceCategoryId : null
  const submit = async () => {
    if (!isBusy) setFailure(await requestReview(page, memo))
  }
  return (
    <Dialog
      eyebrow={[t(texts.eyebrow), colleagueBehind(open)].filter(Boolean).join(' · ')}
      title={draftName<DraftKind>(open)}
      description={t(texts.description)}
      hasBlurredBackdrop
      isBusy={isBusy}
      onClose={onClose}
      onSubmit={() => void submit()}
      footer={
        <FormActions onCancel={onClose} isBusy={isBusy} busyText={t('검토 요청 중...')}>
          {t('메모 남기고 검토 요청')}
        </FormActions>
      }
    >
      {categoryId !== null && (
        <CategoryImpact
          categoryId={categoryId}
          title={t('변경 영향도')}
          note={t(
            '검토 요청 전, 이 카테고리 변경이 퍼지는 범위를 먼저 확인합니다. 외부 노출은 직접 공유와 공개 링크를 합산한 값입니다.',
          )}
        />
      )}
      <MemoField
        id={texts.fieldId}
        label={t('검토 요청 메모')}
        placeholder={t(texts.placeholder)}
        value={memo}
        isSample={memo === open.record.reviewComment}
        error={failure && t(failure)}
        readOnly={isBusy}
        onChange={(text) => {
          setMemo(text)
          setFailure(null)
        }}
      />
    </Dialog>
  )
}
