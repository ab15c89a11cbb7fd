import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { trackRequest } from '../http/requestActivity.ts'
import { isTypingOutside } from '../keyboard/focusRegion.ts'
import { useIsScreenShown } from '../screens/screenContext.ts'
import { type ComponentLoader, useLateComponent } from './useLateComponent.ts'

/**
 * A dialog whose script comes at the press. It takes the keyboard, so whoever has left the screen or
 * types elsewhere before it is there, or has failed, is left alone: it closes, and another press opens it.
 */
export function useLateModal<Props>(load: ComponentLoader<Props>, onClose: () => void) {
  const { Component, hasFailed, retry } = useLateComponent(load)
  const [mayOpen, setMayOpen] = useState(Component !== undefined)
  const isSettled = Component !== undefined || hasFailed
  const isScreenShown = useIsScreenShown()
  const settle = useEffectEvent(() => {
    if (!isScreenShown || isTypingOutside(null)) onClose()
    else setMayOpen(true)
  })
  useLayoutEffect(() => {
    if (!mayOpen && (isSettled || !isScreenShown)) settle()
  }, [isSettled, mayOpen, isScreenShown])
  useEffect(() => {
    if (mayOpen) return
    let end = () => {}
    const opening = new Promise<void>((resolve) => {
      end = resolve
    })
    void trackRequest(() => opening)
    return end
  }, [mayOpen])
  return {
    Component: mayOpen ? Component : undefined,
    hasFailed: mayOpen && hasFailed,
    retry: () => {
      setMayOpen(false)
      retry()
    },
  }
}
