import { Download } from 'lucide-react'
import { useState } from 'react'
import type { DesktopUpdateState } from '../../../contract/desktop.ts'
import { BrandLogo } from '../brand/BrandLogo.tsx'
import { Button } from '../components/Button.tsx'
import { CardPage } from '../components/CardPage.tsx'
import { Progress } from '../components/Progress.tsx'
import { Spinner } from '../components/Spinner.tsx'
import { StatusLine } from '../components/StatusLine.tsx'
import { desktopBridge } from '../desktop.ts'
import { errorText } from '../errorText.ts'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import type { BlockedGate, CheckingGate } from './updateGate.ts'
import '../components/CardPage.css'

/** Covers the whole window while the running version is checked or too old. */
export function RequiredDesktopUpdateScreen({
  state,
  isDesktopMacWindow,
}: {
  readonly state: CheckingGate | BlockedGate
  readonly isDesktopMacWindow: boolean
}) {
  useAppLanguage()
  return (
    <CardPage isDesktopMacWindow={isDesktopMacWindow}>
      <BrandLogo />
      <p className="auth-eyebrow">Desktop Update</p>
      <h1 className="auth-title">{titleOf(state)}</h1>
      <p className="auth-lead">{translate(state.message)}</p>
      {state.status === 'blocked' ? (
        <RequiredVersion state={state} />
      ) : (
        <div className="auth-waiting">
          <Spinner />
        </div>
      )}
    </CardPage>
  )
}

function RequiredVersion({ state }: { readonly state: BlockedGate }) {
  useAppLanguage()
  const { update, downloadUrl } = state
  const [error, setError] = useState('')
  const [isDownloadStarting, setIsDownloadStarting] = useState(false)

  const download = async () => {
    setError('')
    setIsDownloadStarting(true)
    const bridge = desktopBridge()
    if (!bridge) {
      window.open(downloadUrl, '_blank', 'noopener,noreferrer')
      return
    }
    try {
      await bridge.downloadRequiredDesktopUpdate(downloadUrl)
    } catch (failure) {
      setError(errorText(failure, translate('다운로드를 시작하지 못했습니다.')))
    }
    setIsDownloadStarting(false)
  }

  const continueUpdate = async () => {
    setError('')
    try {
      await (update?.status === 'ready'
        ? desktopBridge()?.installDesktopUpdate()
        : desktopBridge()?.checkForDesktopUpdates())
    } catch (failure) {
      setError(errorText(failure, translate('업데이트에 실패했습니다.')))
    }
  }

  return (
    <>
      <dl className="auth-facts">
        <div>
          <dt>{translate('현재 버전')}</dt>
          <dd>{state.currentVersion}</dd>
        </div>
        <div>
          <dt>{translate('최신 버전')}</dt>
          <dd>{state.latestVersion}</dd>
        </div>
      </dl>
      {update?.status === 'downloading' && (
        <div className="auth-progress">
          <Progress label={translate('업데이트 다운로드')} percent={update.percent ?? 0} />
        </div>
      )}
      <div className="auth-actions">
        {update && (
          <Button
            kind="primary"
            size="lg"
            block
            icon={Download}
            busy={update.status !== 'ready' && update.status !== 'error'}
            onClick={continueUpdate}
          >
            {nextStepOf(update)}
          </Button>
        )}
        {(!update || (update.status === 'error' && downloadUrl)) && (
          <Button
            kind={update ? 'default' : 'primary'}
            size="lg"
            block
            icon={Download}
            disabled={!downloadUrl}
            busy={isDownloadStarting}
            busyText={translate('다운로드 시작 중...')}
            onClick={download}
          >
            {translate('새 버전 다운로드')}
          </Button>
        )}
        <StatusLine tone="error">{translate(error)}</StatusLine>
      </div>
      {!update && !downloadUrl && (
        <p className="auth-note">
          {translate('다운로드 링크가 설정되지 않았습니다. 운영자에게 문의해 주세요.')}
        </p>
      )}
    </>
  )
}

function titleOf(state: CheckingGate | BlockedGate): string {
  if (state.status === 'checking') return translate('앱 버전을 확인하고 있습니다')
  switch (state.update?.status) {
    case 'downloading':
      return translate('새 버전을 내려받고 있습니다')
    case 'ready':
      return translate('업데이트 준비가 완료되었습니다')
    case 'error':
      return translate('업데이트를 다시 시도해 주세요')
    default:
      return translate('새 버전 설치가 필요합니다')
  }
}

function nextStepOf({ status, mode }: DesktopUpdateState): string {
  switch (status) {
    case 'ready':
      return mode === 'installer' ? translate('설치 창 열기') : translate('설치 후 다시 시작')
    case 'error':
      return translate('다시 시도')
    case 'installing':
      return translate('설치 시작 중...')
    default:
      return translate('자동 다운로드 중...')
  }
}
