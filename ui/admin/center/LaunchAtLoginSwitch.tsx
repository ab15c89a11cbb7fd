import { useEffect, useId, useState } from 'react'
import type { QuorvaneDesktop } from '../../../contract/bridge.ts'
import type { DesktopStartupState } from '../../../contract/desktop.ts'
import { Switch } from '../../core/components/Checkbox.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { desktopBridge } from '../../core/desktop.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

/** Only in the desktop application, and only where the system has login items for it. */
export function LaunchAtLoginSwitch() {
  const bridge = desktopBridge()
  const isOffered =
    bridge?.isDesktop && 'getStartupState' in bridge && 'setStartupEnabled' in bridge
  return isOffered ? <LaunchSection bridge={bridge} /> : null
}

function LaunchSection({ bridge }: { readonly bridge: QuorvaneDesktop }) {
  const t = useTranslator()
  const descriptionId = useId()
  const { state, isBusy, failure, setEnabled } = useStartupState(bridge)
  if (state?.supported === false) return null
  return (
    <section aria-label={t('앱 실행 설정')} className="admin-launch">
      <div>
        <b>{t('컴퓨터 시작 시 자동 실행')}</b>
        <p id={descriptionId}>{t('컴퓨터에 로그인하면 쿼베인을 엽니다. 이 기기에 적용됩니다.')}</p>
      </div>
      <Switch
        hideLabel
        label={t('컴퓨터 시작 시 자동 실행')}
        aria-describedby={descriptionId}
        aria-disabled={isBusy || undefined}
        disabled={!state}
        checked={state !== null && (state.enabled || state.needsApproval)}
        onChange={setEnabled}
      />
      {state?.needsApproval && (
        <StatusLine className="admin-launch-status">
          {t('시스템 설정 > 일반 > 로그인 항목 및 확장 프로그램에서 Quorvane을 허용해 주세요.')}
        </StatusLine>
      )}
      {failure && (
        <StatusLine tone="error" className="admin-launch-status">
          {t(failure)}
        </StatusLine>
      )}
    </section>
  )
}

function useStartupState(bridge: QuorvaneDesktop) {
  const [state, setState] = useState<DesktopStartupState | null>(null)
  const [isBusy, setBusy] = useState(false)
  const [failure, setFailure] = useState('')

  useEffect(() => {
    const read = async () => {
      try {
        setState(await bridge.getStartupState())
        setFailure('')
      } catch {
        setFailure('자동 실행 설정을 확인하지 못했습니다.')
      }
    }
    void read()
    const unsubscribe = bridge.onStartupState?.(setState)
    // The user may come back from the system settings.
    window.addEventListener('focus', read)
    return () => {
      unsubscribe?.()
      window.removeEventListener('focus', read)
    }
  }, [bridge])

  const setEnabled = async (enabled: boolean) => {
    if (isBusy) return
    setBusy(true)
    setFailure('')
    try {
      setState(await bridge.setStartupEnabled(enabled))
    } catch {
      setFailure(
        '자동 실행 설정을 변경하지 못했습니다. 시스템 설정을 확인한 후 다시 시도해 주세요.',
      )
    }
    setBusy(false)
  }
  return { state, isBusy, failure, setEnabled }
}
