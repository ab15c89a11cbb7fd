import { ArrowRight } from 'lucide-react'
import type { RefObject } from 'react'
import { Banner } from '../../../core/components/Banner.tsx'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { type GitErrorDescription, GO_TO_FIELD_LABELS } from './failures.ts'
import type { ConnectState } from './useConnectForm.ts'

interface FailureBoxProps {
  readonly state: ConnectState
  readonly failure: GitErrorDescription
  readonly panel: RefObject<HTMLElement | null>
}

export function FailureBox({ state, failure, panel }: FailureBoxProps) {
  const t = useTranslator()
  const { repository, source, openapiPath, sourcePath } = state.form

  function goToField(): void {
    // The address is in the first step; the panel leads to it once that is shown.
    if (failure.field === 'repository' && repository) {
      state.change({ repository: null, failure: { ...failure } })
    } else goToFailure(panel.current, failure)
  }

  return (
    <div tabIndex={-1} className="git-setup-failure">
      <Banner tone="danger" title={t(failure.title)}>
        <p>{t(failure.detail)}</p>
        {repository && (
          <dl>
            <dt>{t('저장소')}</dt>
            <dd>{repository.repositoryPath}</dd>
            <dt>{t('브랜치')}</dt>
            <dd>{state.branchName || t('선택하지 않음')}</dd>
            <dt>{source === 'OPENAPI' ? t('파일 경로') : t('소스 폴더')}</dt>
            <dd>
              <code>{source === 'OPENAPI' ? openapiPath : sourcePath}</code>
            </dd>
          </dl>
        )}
        <p className="git-failure-hint">{t(failure.hint)}</p>
        {failure.field && (
          <Button className="git-failure-field" onClick={goToField}>
            {t(GO_TO_FIELD_LABELS[failure.field])}
            <ArrowRight />
          </Button>
        )}
      </Banner>
    </div>
  )
}

/** To the input that is at fault, or to the box where that is not on screen. */
export function goToFailure(panel: HTMLElement | null, { field }: GitErrorDescription): void {
  const box = panel?.querySelector<HTMLElement>('.git-setup-failure')
  const target = panel?.querySelector<HTMLElement>(`[data-git-field="${field}"]`) ?? box
  target?.focus({ preventScroll: true })
  target?.scrollIntoView({ block: 'center' })
  // In a low window the middle would push the reason out of sight; the input has the last word.
  for (const shown of [box, target]) shown?.scrollIntoView({ block: 'nearest' })
}
