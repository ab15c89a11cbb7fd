import { type ReactNode, use, useState } from 'react'
import { ErrorBoundary } from '../components/ErrorBoundary.tsx'
import { HiddenScreenContext } from '../dialogs/hiddenScreen.ts'
import { ArrivalContext, type Hold } from './arrival.ts'
import './ScreenLayer.css'

/** Where a layer stands among those that replace each other. */
export interface ScreenStage {
  readonly isActive: boolean
  /** The former layer is in sight until the active one is complete. */
  readonly isInSight: boolean
  readonly hold: Hold | null
}

interface ScreenLayerProps extends ScreenStage {
  /** For content that holds layers of its own and must drop one also while nobody looks. */
  readonly followsWhileHidden?: boolean
  readonly children: ReactNode
}

/** Fills the main area. Hidden, its content keeps its state, takes no input and is not drawn. */
export function ScreenLayer({
  isActive,
  isInSight,
  hold,
  followsWhileHidden = false,
  children,
}: ScreenLayerProps) {
  const isHidden = use(HiddenScreenContext) || !isActive
  const content = useLastDrawn(children, !isHidden || followsWhileHidden)
  return (
    <HiddenScreenContext value={isHidden}>
      <ArrivalContext value={isActive ? hold : null}>
        <div
          className="app-screen-layer"
          hidden={!isActive && !isInSight}
          inert={!isActive}
          data-arriving={isActive && !isInSight ? '' : undefined}
        >
          <ErrorBoundary>{content}</ErrorBoundary>
        </div>
      </ArrivalContext>
    </HiddenScreenContext>
  )
}

/** Drawn once more when it stops following, and then not before it follows again. */
function useLastDrawn(children: ReactNode, follows: boolean): ReactNode {
  const [drawn, setDrawn] = useState({ follows, children })
  if (follows !== drawn.follows) setDrawn({ follows, children })
  return follows ? children : drawn.children
}
