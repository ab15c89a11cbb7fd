import type { RefObject } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { bringIntoView } from '../bringIntoView.ts'
import type { GitPage } from '../useGitPage.ts'
import { GitAiAnalysisPanel } from './GitAiAnalysisPanel.tsx'
import type { CommitAnalysis } from './useGitCommitAnalysis.ts'
import './CommitAnalysisSection.css'

interface CommitAnalysisSectionProps {
  readonly page: GitPage
  readonly analysis: CommitAnalysis
  readonly nextFocus: RefObject<HTMLElement | null>
}

/** The progress of an analysis, and then its result. */
export function CommitAnalysisSection({ page, analysis, nextFocus }: CommitAnalysisSectionProps) {
  const t = useTranslator()
  if (analysis.phase !== null) {
    return (
      <div ref={bringIntoView} role="status" className="git-ai-progress">
        <Spinner />
        <p>{t(analysis.phase)}</p>
        <Button nextFocus={nextFocus} onClick={analysis.cancel}>
          {t('분석 취소')}
        </Button>
      </div>
    )
  }
  return (
    analysis.review && (
      <GitAiAnalysisPanel
        review={analysis.review}
        applying={page.isRunning('ai-apply')}
        mayApply={!page.isLocked}
        nextFocus={nextFocus}
        onApply={analysis.apply}
        onClose={analysis.cancel}
      />
    )
  )
}
