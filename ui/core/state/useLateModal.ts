import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { isTypingOutside } from '../keyboard/focusRegion.ts'
import { type ComponentLoader, useLateComponent } from './useLateComponent.ts'

/**
 * A dialog whose script comes at the press. It takes the keyboard, so whoever types elsewhere by the
 * time that it is there, or has failed, is left alone: it closes, and another press opens it.
 */
export function useLateModal<Props>(load: ComponentLoader<Props>, onClose: () => void) {
  const { Component, hasFailed, retry } = useLateComponent(load)
  const [mayOpen, setMayOpen] = useState(Component !== undefined)
  const isSettled = Component !== undefined || hasFailed
  const settle = useEffectEvent(() => {
    if (isTypingOutside(null)) onClose()
    else setMayOpen(true)
  })
  useLayoutEffect(() => {
    if (isSettled && !mayOpen) settle()
  }, [isSettled, mayOpen])
  return {
    Component: mayOpen ? Component : undefined,
    hasFailed: mayOpen && hasFailed,
    retry: () => {
      setMayOpen(false)
      retry()
    },
  }
}
