import type { ReactNode } from 'react'
import type { CategoryDetail } from '../../../contract/api/categories.ts'
import type { DraftStatus, ReplacedSection } from '../../../contract/api/drafts.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Banner } from '../../core/components/Banner.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Message } from '../../core/message.ts'
import type { CategoryForm } from '../../model/categoryForm.ts'
import type { Change } from '../editing.ts'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { DocumentStrip } from '../strip/DocumentStrip.tsx'
import { CategoryGuideSection } from './CategoryGuideSection.tsx'
import { CommonSettingsSection } from './CommonSettingsSection.tsx'
import './CategorySettingsPanel.css'

interface CategorySettingsPanelProps {
  readonly workspaceName: string
  /** The official category, also while a draft of it is shown: it says what is inherited. */
  readonly categoryDetail: CategoryDetail
  readonly documentCount: number
  readonly form: CategoryForm
  readonly change: Change<CategoryForm>
  readonly canManageCategory: boolean
  /** An official category of a team, a draft that is out of its author's hands, a detail still loading. */
  readonly readOnly?: boolean
  /** Only for a draft. */
  readonly categoryStatus?: DraftStatus | null
  readonly reviewComment?: string | null
  readonly rejectionReason?: string | null
  readonly replacedSections?: readonly ReplacedSection[] | undefined
  readonly byline?: string | undefined
  readonly message: Message
  /** The buttons at the end of the strip. */
  readonly actions?: ReactNode
}

/**
 * What a category passes down to its documents, and its guide. Where the form is replaced from
 * outside, the page gives it another `key`.
 */
export function CategorySettingsPanel({
  workspaceName,
  categoryDetail,
  documentCount,
  form,
  change,
  canManageCategory,
  readOnly = false,
  categoryStatus,
  reviewComment,
  rejectionReason,
  replacedSections,
  byline,
  message,
  actions,
}: CategorySettingsPanelProps) {
  const t = useTranslator()
  const isEditable = canManageCategory && !readOnly
  const whyReadOnly = readOnly
    ? t(
        '공식 카테고리는 바로 수정되지 않습니다. 수정 시작 후 변경안에서 저장과 검토 요청을 진행해 주세요.',
      )
    : undefined

  const strip = (
    <DocumentStrip
      crumbs={[
        t('워크스페이스::one'),
        workspaceName,
        categoryStatus ? t('카테고리 수정본') : t('카테고리 작업공간'),
      ]}
      title={form.name.trim() || categoryDetail.name}
      badges={
        <>
          <Badge>{t('카테고리 설정')}</Badge>
          <Badge>{t('문서 {0}개 연결', { 0: documentCount })}</Badge>
          {!isEditable && <Badge title={whyReadOnly}>{t('읽기 전용')}</Badge>}
        </>
      }
      byline={byline}
      message={message}
      replacedSections={replacedSections}
      actions={actions}
    />
  )
  return (
    <DocumentPane strip={strip} width="form" className="docs-category">
      {(reviewComment || rejectionReason) && (
        <section className="docs-category-section docs-category-review">
          <SectionTitle title={t('검토 정보')} />
          {reviewComment && (
            <Banner title={t('검토 요청 메모')}>
              <p>{reviewComment}</p>
            </Banner>
          )}
          {rejectionReason && (
            <Banner tone="danger" title={t('반려 사유')}>
              <p>{rejectionReason}</p>
            </Banner>
          )}
        </section>
      )}
      <CommonSettingsSection
        detail={categoryDetail}
        form={form}
        change={change}
        isEditable={isEditable}
      />
      <CategoryGuideSection content={form.guideContent} change={change} isEditable={isEditable} />
    </DocumentPane>
  )
}
