import type { RefObject } from 'react'
import type { GitRepositoryAuthorization, GitSyncConnection } from '../../../../contract/api/git.ts'
import { connectGitAutomation } from '../../../core/api/git.ts'
import { Button } from '../../../core/components/Button.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { CONTROL_NAMES } from '../../../core/menus/controlNames.ts'
import { desktopErrorMessage } from '../../agent/bridgeErrors.ts'
import { isConnectionOf, isGitConnectionCategoryMissing } from '../connectionFacts.ts'
import { waitForGitSync } from '../waitForSync.ts'
import type { ConnectForm } from './form.ts'
import type { PanelProps } from './useConnectForm.ts'

interface ConnectFooterProps extends PanelProps {
  readonly repository: GitRepositoryAuthorization
  readonly nextFocus: RefObject<HTMLElement | null>
  readonly onClose: () => void
  readonly onAnalyze: (connection: GitSyncConnection) => void
}

/** Says what connecting will do, and does it. */
export function ConnectFooter({
  page,
  state,
  repository,
  nextFocus,
  onClose,
  onAnalyze,
}: ConnectFooterProps) {
  const t = useTranslator()
  const { workspaceId, summary } = page
  const { form, request, category } = state
  const matches = isConnectionOf(repository.repositoryPath, state.branchName.trim())
  const isConnecting = page.isRunning('connect')

  async function connectBranch(): Promise<void> {
    if (!request) return
    // Once connected, a branch that nobody has picked would no longer be picked.
    state.change({ failure: null, branchName: state.branchName })
    const submit = () => connectGitAutomation(workspaceId, request)
    const toAnalyze = await page.act(
      { kind: 'connect' },
      () => (form.source === 'AI_CODE' ? connectForAnalysis(submit) : connectAndSync(submit)),
      state.fail,
    )
    if (toAnalyze) onAnalyze(toAnalyze)
  }

  async function connectAndSync(submit: () => Promise<void>): Promise<undefined> {
    await waitForGitSync({ workspaceId, matches, submit, readSummary: summary.read })
    onClose()
    page.showNotice(
      form.categoryMode === 'existing'
        ? t(
            '기존 카테고리 ‘{0}’의 문서 반영을 완료했습니다. 문서와 버전 이력을 이어서 유지합니다.',
            { 0: category?.name ?? '' },
          )
        : t('문서 반영을 완료했습니다. 이후 이 브랜치의 Push도 내부 문서에 자동 반영합니다.'),
    )
  }

  async function connectForAnalysis(submit: () => Promise<void>) {
    await submit()
    // The branch is connected: a failure in the panel would invite a second attempt.
    const fresh = await summary
      .read()
      .catch((failure) => void page.showError(desktopErrorMessage(failure)))
    onClose()
    return fresh?.connections.find(matches)
  }

  return (
    <footer>
      <p className="git-help">{t(describeEffect(state.earlier))}</p>
      <Button
        kind="primary"
        size="md"
        busy={isConnecting}
        disabled={!request || page.isLocked}
        nextFocus={nextFocus}
        onClick={connectBranch}
      >
        {isConnecting && <Spinner />}
        {t(connectLabel(form))}
      </Button>
    </footer>
  )
}

function describeEffect(existing: GitSyncConnection | undefined): string {
  if (existing && isGitConnectionCategoryMissing(existing)) {
    return '기존 브랜치의 문서 카테고리를 다시 연결합니다'
  }
  return existing && !existing.automated
    ? '기존 연결을 자동 동기화로 전환합니다'
    : 'Push된 커밋을 기준으로 동기화합니다'
}

function connectLabel({ source, categoryMode }: ConnectForm): string {
  if (source === 'AI_CODE') return '연결하고 AI로 분석'
  return categoryMode === 'existing' ? '기존 문서에 연결하고 동기화' : CONTROL_NAMES.connectAndSync
}
