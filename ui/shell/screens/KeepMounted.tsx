import { type ReactNode, use, useState } from 'react'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import './KeepMounted.css'

/** Mounts its content when it is first shown and from then on only hides it. */
export function KeepMounted({
  isActive,
  children,
}: {
  readonly isActive: boolean
  readonly children: ReactNode
}) {
  const [wasShown, setWasShown] = useState(isActive)
  if (isActive && !wasShown) setWasShown(true)
  if (!isActive && !wasShown) return null
  return <ScreenLayer isActive={isActive}>{children}</ScreenLayer>
}

/** A screen that fills the main area; hidden it keeps its state but takes no input. */
export function ScreenLayer({
  isActive,
  children,
}: {
  readonly isActive: boolean
  readonly children: ReactNode
}) {
  const isFrameHidden = use(HiddenScreenContext)
  return (
    <HiddenScreenContext value={isFrameHidden || !isActive}>
      <div className="app-screen-layer" hidden={!isActive}>
        {children}
      </div>
    </HiddenScreenContext>
  )
}
