import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { isTypingOutside } from '../keyboard/focusRegion.ts'
import { type ComponentLoader, useLateComponent } from '../state/useLateComponent.ts'

/**
 * A dialog whose script comes at the press. It takes the keyboard, so whoever types elsewhere by the
 * time that it is there is left alone: it closes, and the next press opens it at once.
 */
export function useLateDialog<Props>(load: ComponentLoader<Props>, onClose: () => void) {
  const { Component, ...late } = useLateComponent(load)
  const [mayOpen, setMayOpen] = useState(Component !== undefined)
  const isThere = Component !== undefined
  const arrive = useEffectEvent(() => {
    if (isTypingOutside(null)) onClose()
    else setMayOpen(true)
  })
  useLayoutEffect(() => {
    if (isThere && !mayOpen) arrive()
  }, [isThere, mayOpen])
  return { ...late, Component: mayOpen ? Component : undefined }
}
