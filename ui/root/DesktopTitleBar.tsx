import { Copy, type LucideIcon, Minus, Square, X } from 'lucide-react'
import { useEffect, useLayoutEffect, useState } from 'react'
import type { QuorvaneDesktop } from '../../contract/bridge.ts'
import type { DesktopWindowState } from '../../contract/desktop.ts'
import { BrandLogo } from '../core/brand/BrandLogo.tsx'
import { desktopBridge } from '../core/desktop.ts'
import { useTranslator } from '../core/language/useAppLanguage.ts'
import { enableAutoHideScrollbars } from './autoHideScrollbars.ts'
import './DesktopTitleBar.css'

/** The title bar of a window without a frame, as on Windows. In all windows it also hides scrollbars that rest. */
export function DesktopTitleBar() {
  const bridge = desktopBridge()
  // On macOS they hide by themselves.
  useLayoutEffect(
    () => (bridge?.platform === 'darwin' ? undefined : enableAutoHideScrollbars()),
    [bridge],
  )
  return bridge?.isDesktop && bridge.customWindowControls ? <TitleBar bridge={bridge} /> : null
}

function TitleBar({ bridge }: { readonly bridge: QuorvaneDesktop }) {
  const translate = useTranslator()
  const { maximized, fullscreen, focused } = useWindowState(bridge)
  const [hasFailed, setHasFailed] = useState(false)

  useLayoutEffect(() => {
    const root = document.documentElement
    root.dataset.customWindowControls = 'true'
    return () => {
      delete root.dataset.customWindowControls
    }
  }, [])

  const run = async (command: () => Promise<boolean>) => {
    setHasFailed(false)
    try {
      setHasFailed((await command()) !== true)
    } catch {
      setHasFailed(true)
    }
  }

  const isLarge = maximized || fullscreen
  return (
    <header className="app-titlebar" data-focused={focused}>
      <div className="app-titlebar-drag" aria-hidden="true">
        <BrandLogo />
      </div>
      <fieldset className="app-titlebar-controls" aria-label={translate('창 제어')}>
        <WindowButton
          icon={Minus}
          label={translate('최소화')}
          onClick={() => run(bridge.minimizeWindow)}
        />
        <WindowButton
          icon={isLarge ? Copy : Square}
          label={isLarge ? translate('이전 크기로 복원') : translate('최대화')}
          onClick={() => run(bridge.toggleMaximizeWindow)}
        />
        <WindowButton
          icon={X}
          label={translate('창 닫기')}
          onClick={() => run(bridge.closeWindow)}
        />
      </fieldset>
      {hasFailed && (
        <p role="alert" className="app-titlebar-error">
          {translate('창 제어에 실패했습니다. 다시 시도해 주세요.')}
        </p>
      )}
    </header>
  )
}

function WindowButton({
  icon: Icon,
  label,
  onClick,
}: {
  readonly icon: LucideIcon
  readonly label: string
  readonly onClick: () => void
}) {
  return (
    <button
      type="button"
      className="app-titlebar-button"
      aria-label={label}
      title={label}
      onClick={onClick}
    >
      <Icon />
    </button>
  )
}

function useWindowState(bridge: QuorvaneDesktop): DesktopWindowState {
  const [state, setState] = useState<DesktopWindowState>({
    maximized: false,
    fullscreen: false,
    focused: true,
  })
  useEffect(() => {
    // The first state asked for counts only until a newer one was pushed.
    let isWaiting = true
    const unsubscribe = bridge.onWindowStateChanged((pushed) => {
      isWaiting = false
      setState(pushed)
    })
    bridge.getWindowState().then(
      (answer) => {
        if (isWaiting) setState(answer)
      },
      () => {},
    )
    return () => {
      isWaiting = false
      unsubscribe()
    }
  }, [bridge])
  return state
}
