/*
 * Brings together the check of the local AI tools, the choice of a default agent and the import of
 * documents from source code. useLocalAiTools supplies the tools, the agent and any failure of the
 * check; useSourceImport gets that agent and the page's report function, so both sides write to
 * one message. Connecting and disconnecting only save the provider, and the page shows whatever
 * agent the hook then returns. In the demo no handler here calls the desktop bridge.
 */
import { Download, RefreshCw, ShieldCheck } from 'lucide-react'
import { useRef, useState } from 'react'
import type { LocalAiClientStatus } from '../../../contract/ai.ts'
import { DOWNLOAD_PAGE_PATH } from '../../../contract/installers.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { Button, ButtonLabel, ButtonLink } from '../../core/components/Button.tsx'
import { Spinner } from '../../core/components/Spinner.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { desktopBridge } from '../../core/desktop.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { Kicker } from '../../core/layout/Kicker.tsx'
import { ScrollingPage } from '../../core/layout/ScrollingPage.tsx'
import { failed, muted, NO_MESSAGE } from '../../core/message.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { describeLocalAiBridgeError, isHostOutdated } from '../agent/bridgeErrors.ts'
import { saveLocalAiProvider } from '../agent/providerStore.ts'
import { useLocalAiTools } from '../agent/useLocalAiTools.ts'
import { DisconnectButton, LocalAiProviderCard, UNCHECKED_TOOLS } from './LocalAiProviderCard.tsx'
import { SourceImportCard } from './SourceImportCard.tsx'
import { useSourceImport } from './useSourceImport.ts'
import './LocalAiIntegrationPage.css'

/** The AI tools of this computer: which one the account uses, and documents from a project's code. */
export function LocalAiIntegrationPage() {
  const t = useTranslator()
  const isDemo = Boolean(useScreenContext().user.demoMode)
  const { tools, agent, isChecking, failure, check } = useLocalAiTools(isDemo)
  // A single slot: each report replaces the one before, whether it comes from a card or from the
  // import.
  const [message, report] = useState(NO_MESSAGE)
  const sourceImport = useSourceImport(agent, report)
  const checkButton = useRef<HTMLButtonElement>(null)

  // A missing bridge and a bridge without this method both give undefined, so either one counts as
  // unavailable. The demo needs no bridge.
  const isAvailable = isDemo || desktopBridge()?.listLocalAiClients !== undefined
  const needsRestart = isHostOutdated(failure)
  const checkError = failure === null ? '' : describeLocalAiBridgeError(failure)
  // An error from an action goes before the one from the check. A muted message hides neither: it
  // has its own status line.
  const shownError = message.tone === 'error' ? message.text : checkError
  // The agent must not change under a running analysis, so this disables every connect and
  // disconnect button.
  const isLocked = sourceImport.stage.name === 'analyzing'

  function checkAgain() {
    // Clearing the old message lets a failure of the new check show, which an earlier error would
    // cover.
    report(isDemo ? muted('데모용 로컬 AI 상태를 새로 확인했습니다.') : NO_MESSAGE)
    void check()
  }

  function connect({ id, name }: LocalAiClientStatus) {
    saveLocalAiProvider(id, isDemo)
    // Translated here because the name has to be filled in; fixed texts are handed over as they
    // are and translated when rendered.
    report(muted(t('{0}를 이 PC의 현재 계정에 연결했습니다.', { 0: name })))
  }

  function disconnect() {
    saveLocalAiProvider(null, isDemo)
    report(muted('기본 AI 에이전트 연결을 해제했습니다.'))
  }

  async function openProviderApp({ id, name }: LocalAiClientStatus) {
    if (isDemo) return report(muted('실제 데스크톱 앱에서는 설치된 AI 앱을 바로 열 수 있습니다.'))
    // Takes away the previous outcome, which would otherwise stand beside the opening button until
    // the host answers.
    report(NO_MESSAGE)
    try {
      await desktopBridge()?.openLocalAiClient(id)
      report(muted(t('{0}를 열었습니다.', { 0: name })))
    } catch (error) {
      // The failure is turned into a message and not thrown on, so the card's await returns and
      // its button stops being busy.
      report(failed(describeLocalAiBridgeError(error)))
    }
  }

  // While a restart is needed the error line stays empty, since the notice at the top already
  // tells the reason. Before any tool is known the placeholder cards fill the list, marked as
  // awaited only while a check runs. The upper disconnect button disappears with the agent, so it
  // is given the check button as the next focus.
  return (
    <ScrollingPage
      width="form"
      caption={<Kicker>Local AI</Kicker>}
      title={t('AI 연동')}
      lead={t(
        '사용자 PC에 설치된 Codex 또는 Claude Code를 감지하고, Quorvane에서 사용할 기본 로컬 에이전트를 선택합니다.',
      )}
      actions={
        <Button
          ref={checkButton}
          size="md"
          busy={isChecking}
          disabled={!isAvailable}
          onClick={checkAgain}
        >
          {isChecking ? <Spinner /> : <RefreshCw />}
          <ButtonLabel other={isChecking ? t('다시 확인') : t('확인 중')}>
            {isChecking ? t('확인 중') : t('다시 확인')}
          </ButtonLabel>
        </Button>
      }
    >
      <div className="ai-page">
        {needsRestart && <RestartNotice />}
        {!isAvailable && <BrowserNotice />}
        {isDemo && (
          <Banner>
            {t('아래 상태는 기능 이해를 위한 데모입니다. 실제 앱에서는 현재 PC를 직접 확인합니다.')}
          </Banner>
        )}
        <section className="ai-summary">
          <div>
            <h2>{t('현재 기본 에이전트')}</h2>
            <strong>{agent?.name ?? t('연결되지 않음')}</strong>
            <span>
              {agent
                ? t('이 PC의 현재 쿼베인 계정에 연결되어 있습니다.')
                : t('현재 계정에서 사용할 에이전트를 선택해 연결해 주세요.')}
            </span>
          </div>
          {agent && (
            <DisconnectButton isLocked={isLocked} nextFocus={checkButton} onClick={disconnect} />
          )}
        </section>
        <SourceImportCard
          sourceImport={sourceImport}
          hasAgent={agent !== null}
          isAvailable={isAvailable}
        />
        <div className="ai-tools">
          {(tools.length > 0 ? tools : UNCHECKED_TOOLS).map((tool) => (
            <LocalAiProviderCard
              key={tool.id}
              tool={tool}
              isAwaited={isChecking && tools.length === 0}
              isConnected={tool.id === agent?.id}
              isLocked={isLocked}
              onConnect={() => connect(tool)}
              onDisconnect={disconnect}
              onOpenApp={() => openProviderApp(tool)}
            />
          ))}
        </div>
        <section className="ai-privacy">
          <ShieldCheck />
          <div>
            <h2>{t('로컬 우선 연결')}</h2>
            {t(
              'API 키, 로그인 토큰, Codex/Claude 설정 파일은 Quorvane이 읽거나 서버로 전송하지 않습니다. 선택한 프로젝트 코드는 Quorvane 서버를 거치지 않지만, AI 분석에 필요한 코드 컨텍스트는 각 AI 제공자의 처리 정책에 따라 Codex 또는 Claude로 전달될 수 있습니다.',
            )}
          </div>
        </section>
        <div className="ai-page-outcome">
          <StatusLine>{message.tone === 'muted' && t(message.text)}</StatusLine>
          <StatusLine tone="error">{!needsRestart && t(shownError)}</StatusLine>
        </div>
      </div>
    </ScrollingPage>
  )
}

/**
 * The alert role is on a wrapper, so assistive technology announces the notice when it appears
 * after a check.
 */
function RestartNotice() {
  const t = useTranslator()
  return (
    <div role="alert">
      <Banner tone="warning" title={t('데스크톱 앱 재시작이 필요합니다.')}>
        {t(
          '화면은 새 버전으로 갱신됐지만 로컬 기능을 담당하는 앱 프로세스는 이전 버전입니다. 창만 닫지 말고 앱을 완전히 종료한 뒤 다시 실행해 주세요.',
        )}
      </Banner>
    </div>
  )
}

/**
 * Shown whenever tools cannot be listed; the check button is disabled in the same case, so the
 * download link is the way on.
 */
function BrowserNotice() {
  const t = useTranslator()
  return (
    <Banner
      title={t('PC 프로그램 감지는 Quorvane 데스크톱 앱에서 사용할 수 있습니다.')}
      action={
        <ButtonLink icon={Download} href={DOWNLOAD_PAGE_PATH} target="_blank" rel="noreferrer">
          {t('데스크톱 앱 받기')}
        </ButtonLink>
      }
    >
      {t(
        '브라우저는 보안상 설치된 앱과 CLI를 확인할 수 없습니다. 데스크톱 앱에서 같은 메뉴를 열어 연결해 주세요.',
      )}
    </Banner>
  )
}
