import { useState } from 'react'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useElapsedTime } from '../../core/state/useElapsedTime.ts'
import './AnalysisProgress.css'

interface AnalysisProgressProps {
  readonly label: string
  readonly headline: string
  /** What stands under the headline, by the seconds that have passed. */
  readonly note: (seconds: number) => string
}

/** A task whose end nobody knows. Its clock starts when it appears. */
export function AnalysisProgress({ label, headline, note }: AnalysisProgressProps) {
  const t = useTranslator()
  const [startedAt] = useState(Date.now)
  const seconds = Math.floor(useElapsedTime(startedAt) / 1000)
  return (
    <div className="ai-progress" role="status" aria-label={label}>
      <strong>{headline}</strong>
      <span role="timer" aria-live="off" aria-label={t('분석 경과 시간')}>
        {seconds < 60
          ? t('{0}초', { 0: seconds })
          : t('{0}분 {1}초', { 0: Math.floor(seconds / 60), 1: seconds % 60 })}
      </span>
      <p>{note(seconds)}</p>
      <div className="ai-progress-track">
        <div />
      </div>
    </div>
  )
}
