import { EmptyState } from '../../core/components/EmptyState.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { CategoryForm } from '../../model/categoryForm.ts'
import { normalizeGuideHtml } from '../../model/guide/guideHtml.ts'
import type { Change } from '../editing.ts'
import { GuideHtmlView } from '../reading/guide/GuideHtmlView.tsx'
import { RichTextEditor } from '../richText/RichTextEditor.tsx'
import '../../core/components/Field.css'

interface CategoryGuideSectionProps {
  /** Of the form in either mode: a draft in review shows the guide that it proposes. */
  readonly content: string
  readonly change: Change<CategoryForm>
  readonly isEditable: boolean
}

export function CategoryGuideSection({ content, change, isEditable }: CategoryGuideSectionProps) {
  const t = useTranslator()
  return (
    <section className="docs-category-section">
      <SectionTitle title={t('안내문')} />
      {isEditable ? (
        <div className="app-field">
          <p className="app-field-head app-field-label">{t('안내문 작성')}</p>
          <RichTextEditor
            label={t('안내문 작성')}
            placeholder={t('이 카테고리에 대한 설명, 사용 규칙, 요청 전 참고사항 등을 작성하세요.')}
            initialValue={content}
            onChange={(guideContent) => change((old) => ({ ...old, guideContent }))}
          />
          <p className="app-field-foot">
            {t(
              '작성 화면 자체가 거의 완성본처럼 보이도록 맞췄습니다. 제목, 목록, 강조, 코드 블록을 바로 적용해 문서 톤을 보면서 작성할 수 있습니다.',
            )}
          </p>
        </div>
      ) : normalizeGuideHtml(content) ? (
        <GuideHtmlView content={content} />
      ) : (
        <EmptyState title={t('저장된 안내문이 없습니다.')}>
          {t(
            '수정 시작 후 안내문을 작성하면 카테고리 설명과 사용 규칙을 이 영역에서 볼 수 있습니다.',
          )}
        </EmptyState>
      )}
    </section>
  )
}
