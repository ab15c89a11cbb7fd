import { type ReactNode, use, useState } from 'react'
import { ErrorBoundary } from '../components/ErrorBoundary.tsx'
import { HiddenScreenContext } from '../dialogs/hiddenScreen.ts'
import './ScreenLayer.css'

interface ScreenLayerProps {
  readonly isActive: boolean
  /** For content that holds layers of its own and must drop one also while nobody looks. */
  readonly followsWhileHidden?: boolean
  readonly children: ReactNode
}

/** Fills the main area. Hidden, its content keeps its state, takes no input and is not drawn. */
export function ScreenLayer({ isActive, followsWhileHidden = false, children }: ScreenLayerProps) {
  const isHidden = use(HiddenScreenContext) || !isActive
  const content = useLastDrawn(children, !isHidden || followsWhileHidden)
  return (
    <HiddenScreenContext value={isHidden}>
      <div className="app-screen-layer" hidden={!isActive}>
        <ErrorBoundary>{content}</ErrorBoundary>
      </div>
    </HiddenScreenContext>
  )
}

/** Drawn once more when it stops following, and then not before it follows again. */
function useLastDrawn(children: ReactNode, follows: boolean): ReactNode {
  const [drawn, setDrawn] = useState({ follows, children })
  if (follows !== drawn.follows) setDrawn({ follows, children })
  return follows ? children : drawn.children
}
