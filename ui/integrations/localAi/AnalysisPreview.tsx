/*
 * Shows the figures, summary, categories and warnings of a finished analysis, with one button for
 * the next step. The stage decides that button: until the documents exist it calls onCreate,
 * afterwards it navigates to the menu the stage names. The component keeps no state of its own, so
 * a changed stage is all it takes to redraw it.
 */
import { Banner } from '../../core/components/Banner.tsx'
import { Button } from '../../core/components/Button.tsx'
import { Figure, Figures } from '../../core/components/Figures.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { CONTROL_NAMES } from '../../core/menus/controlNames.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { UNCATEGORIZED_NAME } from '../../model/interchange/importSource.ts'
import type { Stage } from './useSourceImport.ts'
import './AnalysisPreview.css'

interface AnalysisPreviewProps {
  /**
   * Narrowed to the stages that carry an analysis, so a caller has to check the stage before
   * rendering this.
   */
  readonly stage: Extract<Stage, { readonly analysis: unknown }>
  readonly onCreate: () => void
}

/** What the analysis has found, before and after it is stored. */
export function AnalysisPreview({ stage, onCreate }: AnalysisPreviewProps) {
  const t = useTranslator()
  const { navigate } = useScreenContext()
  const { preview, result } = stage.analysis
  // These operations get a row of their own but are not part of the category figure: with no
  // categories and one such operation the figure says 0 above a single row.
  const uncategorized = preview.uncategorizedOperations.length
  // The preview's warnings are translated here, while those of the result are shown as they came.
  const warnings = [...result.warnings, ...preview.warnings.map((warning) => t(warning))]
  // A missing conflict count is shown as 0. Rows are keyed by category name, so names have to be
  // unique within a preview. In the "creating" stage the button stays in place but busy.
  return (
    <div className="ai-preview">
      <Figures>
        <Figure label={t('찾은 API')} value={preview.totalOperationCount} />
        <Figure label={t('카테고리::many')} value={preview.categories.length} />
        <Figure label={t('기존 문서 중복')} value={preview.duplicateOperationCount} />
        <Figure label={t('충돌 확인')} value={preview.conflictDuplicateCount ?? 0} />
      </Figures>
      {result.summary && <p>{result.summary}</p>}
      <ul>
        {preview.categories.map(({ name, operationCount }) => (
          <CategoryRow key={name} name={name} count={operationCount} />
        ))}
        {uncategorized > 0 && <CategoryRow name={UNCATEGORIZED_NAME} count={uncategorized} />}
      </ul>
      {warnings.length > 0 && <Banner tone="warning">{warnings.join(' · ')}</Banner>}
      <footer>
        <p>{stage.name !== 'created' && t('아직 워크스페이스 데이터는 변경되지 않았습니다.')}</p>
        {stage.name === 'created' ? (
          <Button kind="primary" size="md" onClick={() => navigate(stage.menu)}>
            {stage.menu === 'drafts' ? t('변경안 열기') : t('문서에서 확인')}
          </Button>
        ) : (
          <Button
            kind="primary"
            size="md"
            busy={stage.name === 'creating'}
            busyText={t('반영 중…')}
            onClick={onCreate}
          >
            {t(CONTROL_NAMES.createReviewedDocuments)}
          </Button>
        )}
      </footer>
    </div>
  )
}

function CategoryRow({ name, count }: { readonly name: string; readonly count: number }) {
  const t = useTranslator()
  return (
    <li>
      <b>{name}</b>
      <span>{t('{0}개 API', { 0: count })}</span>
    </li>
  )
}
