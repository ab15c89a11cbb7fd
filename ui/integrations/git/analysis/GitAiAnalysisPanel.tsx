import { GitCommitHorizontal, Sparkles, X } from 'lucide-react'
import type { RefObject } from 'react'
import { Banner } from '../../../core/components/Banner.tsx'
import { Button } from '../../../core/components/Button.tsx'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { TranslatedText } from '../../../core/language/TranslatedText.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { Kicker } from '../../../core/layout/Kicker.tsx'
import type { GitAiReview } from './analyzeCommit.ts'
import { OperationList } from './OperationList.tsx'

interface GitAiAnalysisPanelProps {
  readonly review: GitAiReview
  readonly applying: boolean
  readonly mayApply: boolean
  readonly nextFocus: RefObject<HTMLElement | null>
  readonly onApply: () => void
  readonly onClose: () => void
}

export function GitAiAnalysisPanel({
  review,
  applying,
  mayApply,
  nextFocus,
  onApply,
  onClose,
}: GitAiAnalysisPanelProps) {
  const t = useTranslator()
  const closing = { disabled: applying, nextFocus, onClick: onClose }
  return (
    <section aria-label={t('AI 커밋 분석 결과')} className="git-panel">
      <header>
        <div>
          <Kicker>
            <Sparkles />
            {t('AI 커밋 분석 결과')}
          </Kicker>
          <h2>{review.categoryName ?? t('연결한 카테고리')}</h2>
        </div>
        <IconButton icon={X} label={t('AI 분석 결과 닫기')} {...closing} />
      </header>
      <div className="git-panel-body">
        <Findings review={review} />
        <OperationList operations={review.preview.operations} />
        {review.warnings.length > 0 && (
          <Banner tone="warning" title={t('분석 중 확인이 필요한 항목')}>
            <ul className="git-ai-warnings">
              {[...new Set(review.warnings)].map((warning) => (
                <li key={warning}>{warning}</li>
              ))}
            </ul>
          </Banner>
        )}
      </div>
      <footer>
        <p className="git-help">
          {t(
            '같은 HTTP 메서드·경로의 기존 문서는 새 버전으로 갱신합니다. 분석에서 누락된 API는 유지합니다.',
          )}
        </p>
        <Button size="md" {...closing}>
          {t('나중에 반영')}
        </Button>
        <Button
          kind="primary"
          size="md"
          busy={applying}
          disabled={!mayApply}
          nextFocus={nextFocus}
          onClick={onApply}
        >
          {applying && <Spinner />}
          {t('문서에 반영')}
        </Button>
      </footer>
    </section>
  )
}

function Findings({ review }: { readonly review: GitAiReview }) {
  const t = useTranslator()
  const { created, updated, unchanged, previousBaseUrl, nextBaseUrl } = review.preview
  return (
    <div className="git-ai-findings">
      <p className="git-ai-summary">{review.summary}</p>
      <p className="git-ai-facts">
        <code>
          <GitCommitHorizontal />
          {review.request.commitSha.slice(0, 8)}
        </code>
        <span>{t('소스 {0}개 분석', { 0: review.fileCount })}</span>
        <b>{t('신규 추가 {0}개', { 0: created })}</b>
        <b>{t('기존 문서 수정 {0}개', { 0: updated })}</b>
        <span>{t('변경 없음 {0}개', { 0: unchanged })}</span>
      </p>
      {review.apiPathPrefix && (
        <p>
          <TranslatedText
            text="문서화 대상: {0} 및 하위 API"
            elements={{ 0: <code>{review.apiPathPrefix}/</code> }}
          />
        </p>
      )}
      {previousBaseUrl !== nextBaseUrl && (
        <p>
          {t('기본 URL: {0} → {1}', {
            0: previousBaseUrl || t('없음'),
            1: nextBaseUrl || t('없음'),
          })}
        </p>
      )}
    </div>
  )
}
