import { useEffect, useState } from 'react'
import { desktopBridge } from '../../core/desktop.ts'
import type { UpdateGateState } from '../../core/update/updateGate.ts'
import { ALLOWED, checkingGate, gateOfManifest, gateOfUpdate } from './gateState.ts'

/** Whether the running version of the desktop application may be used. */
export function useDesktopUpdateGate(isGated: boolean): UpdateGateState {
  const [gate, setGate] = useState<UpdateGateState>(() => (isGated ? checkingGate() : ALLOWED))

  useEffect(() => {
    const bridge = desktopBridge()
    if (!isGated || !bridge) {
      setGate(ALLOWED)
      return
    }
    let isActive = true
    const show = (next: UpdateGateState) => {
      // Another window may start a new check at any time; it must not cover work in progress.
      if (isActive) {
        setGate((current) =>
          current.status === 'allowed' && next.status === 'checking' ? current : next,
        )
      }
    }
    // An older host lacks the update controller.
    const { checkForDesktopUpdates, onDesktopUpdateState, getDesktopVersionManifest } =
      bridge as Partial<typeof bridge>
    const unsubscribe = onDesktopUpdateState?.((update) => show(gateOfUpdate(update)))
    const check = async (): Promise<UpdateGateState> => {
      if (checkForDesktopUpdates && onDesktopUpdateState) {
        return gateOfUpdate(await checkForDesktopUpdates())
      }
      return getDesktopVersionManifest
        ? gateOfManifest(await getDesktopVersionManifest(), bridge.platform, bridge.arch)
        : ALLOWED
    }
    check().then(show, () => show(ALLOWED))
    return () => {
      isActive = false
      unsubscribe?.()
    }
  }, [isGated])

  return gate
}
