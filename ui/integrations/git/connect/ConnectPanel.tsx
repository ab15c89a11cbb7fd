import { X } from 'lucide-react'
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import type { GitAutomationSummary, GitSyncConnection } from '../../../../contract/api/git.ts'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { Steps } from '../../../core/components/Steps.tsx'
import { prefersReducedMotion } from '../../../core/display/motion.ts'
import { takesText } from '../../../core/keyboard/focusable.ts'
import { isTypingOutside } from '../../../core/keyboard/focusRegion.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { Kicker } from '../../../core/layout/Kicker.tsx'
import { useIsScreenShown } from '../../../core/screens/screenContext.ts'
import { hasRunningJob, isWorking } from '../connectionFacts.ts'
import type { GitPage } from '../useGitPage.ts'
import { ConnectFooter } from './ConnectFooter.tsx'
import { FailureBox, goToFailure } from './FailureBox.tsx'
import type { ConnectEdits } from './form.ts'
import { RepositoryStep } from './RepositoryStep.tsx'
import { SettingsStep } from './SettingsStep.tsx'
import { useConnectForm } from './useConnectForm.ts'
import './ConnectPanel.css'

interface ConnectPanelProps {
  readonly page: GitPage
  readonly summary: GitAutomationSummary
  /** What the form begins with. */
  readonly filled: ConnectEdits
  readonly nextFocus: RefObject<HTMLElement | null>
  readonly onClose: () => void
  readonly onAnalyze: (connection: GitSyncConnection) => void
}

export function ConnectPanel({
  page,
  summary,
  filled,
  nextFocus,
  onClose,
  onAnalyze,
}: ConnectPanelProps) {
  const t = useTranslator()
  const state = useConnectForm(page, summary.connections, filled)
  const { earlier } = state
  const { repository, failure, isRefused, isEdited } = state.form
  const panel = useRef<HTMLElement>(null)
  const heading = repository ? t('문서 동기화 설정') : t('Git 저장소 연결')

  // biome-ignore lint/correctness/useExhaustiveDependencies: the button that led to a step is gone
  useEffect(() => {
    if (!isTypingOutside(panel.current)) panel.current?.focus({ preventScroll: true })
    const behavior = prefersReducedMotion() ? 'instant' : 'smooth'
    panel.current?.scrollIntoView({ block: 'start', behavior })
  }, [repository])

  const mayLead = useIsScreenShown() && !page.isLocked
  useEffect(() => {
    if (failure && mayLead && !isTypingOutside(panel.current)) goToFailure(panel.current, failure)
  }, [failure, mayLead])

  const isConnected = earlier !== undefined && isWorking(earlier) && !hasRunningJob(earlier)
  // What failed here was then done from the list, or by a push.
  const closeAfterFailure = useEffectEvent(() => {
    if (!failure || isRefused) return
    const focused = document.activeElement
    // Not under somebody who types or chooses in it, even with another window in front.
    const isInUse = isEdited || (takesText(focused) && panel.current?.contains(focused))
    if (isInUse) state.change({ branchName: '' })
    else onClose()
  })
  useEffect(() => {
    if (isConnected) closeAfterFailure()
  }, [isConnected])

  return (
    <section ref={panel} tabIndex={-1} aria-label={heading} className="git-panel git-connect">
      <header>
        <div>
          <Kicker>{t('새 연결')}</Kicker>
          <h2>{heading}</h2>
        </div>
        <Steps labels={[t('저장소 인증'), t('브랜치 · 문서 설정')]} current={repository ? 1 : 0} />
        <IconButton
          icon={X}
          label={t('연결 창 닫기')}
          disabled={page.isRunning('connect')}
          nextFocus={nextFocus}
          onClick={onClose}
        />
      </header>
      {failure && <FailureBox state={state} failure={failure} panel={panel} />}
      {repository ? (
        <>
          <SettingsStep page={page} state={state} repository={repository} />
          <ConnectFooter
            page={page}
            state={state}
            repository={repository}
            nextFocus={nextFocus}
            onClose={onClose}
            onAnalyze={onAnalyze}
          />
        </>
      ) : (
        <RepositoryStep page={page} state={state} summary={summary} onClose={onClose} />
      )}
    </section>
  )
}
