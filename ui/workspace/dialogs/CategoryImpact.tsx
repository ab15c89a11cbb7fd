import type { CategoryImpactSummary } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import { getCategoryImpactSummary } from '../../core/api/categories.ts'
import { Figure, Figures } from '../../core/components/Figures.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { errorText } from '../../core/errorText.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import './CategoryImpact.css'

interface CategoryImpactProps {
  readonly categoryId: Id
  readonly title: string
  readonly note: string
}

/** Label, unit and count. */
export const CATEGORY_IMPACT_FIGURES: readonly (readonly [
  string,
  string,
  (impact: CategoryImpactSummary) => number,
])[] = [
  ['하위 카테고리', '{0}개', (impact) => impact.descendantCategoryCount],
  ['영향 문서', '{0}건', (impact) => impact.documentCount],
  ['공유함 반영', '{0}건', (impact) => impact.publishedDocumentCount],
  ['외부 노출', '{0}건', (impact) => impact.directShareCount + impact.publicLinkCount],
]

/** How far a change of the category reaches. Nothing waits for it. */
export function CategoryImpact({ categoryId, title, note }: CategoryImpactProps) {
  const t = useTranslator()
  const { workspace } = useScreenContext()
  const { value, isLoading, failure } = useLoaded<CategoryImpactSummary | null>(
    String(categoryId),
    () => getCategoryImpactSummary(workspace.id, categoryId),
    null,
  )
  return (
    <section className="docs-impact">
      <h3>
        {title}
        {isLoading && <span>{t('불러오는 중...')}</span>}
      </h3>
      {/* The tiles stand from the start, or the field under them would jump. */}
      <Figures size="sm">
        {CATEGORY_IMPACT_FIGURES.map(([label, unit, countOf]) => (
          <Figure
            key={label}
            label={t(label)}
            value={value ? t(unit, { 0: countOf(value) }) : '-'}
          />
        ))}
      </Figures>
      <StatusLine tone={failure ? 'error' : 'muted'}>
        {failure ? t(errorText(failure, '영향 범위를 불러오지 못했습니다.')) : note}
      </StatusLine>
    </section>
  )
}
