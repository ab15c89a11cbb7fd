import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useContentMotion } from '../../core/display/useContentMotion.ts'
import { focusContent } from '../frame/focusRegion.ts'
import './MenuEntrance.css'

interface MenuEntranceProps {
  readonly menu: string
  /** Another menu is open by now, and shows as soon as its screen is there. */
  readonly isLeaving?: boolean
  readonly children: ReactNode
}

/** Moves in what a menu shows. The sheet around it stands still, and is not drawn again for it. */
export function MenuEntrance({ menu, isLeaving, children }: MenuEntranceProps) {
  const entrance = useContentMotion(menu, 'ui-page-enter')
  useFocusKeeper(menu)
  return (
    <div className={joinClassNames('app-main-content', entrance)} inert={isLeaving}>
      {children}
    </div>
  )
}

/** A button that leads to another menu goes with its screen; the keyboard then goes on in the new one. */
function useFocusKeeper(menu: string): void {
  const menuBefore = useRef(menu)
  useLayoutEffect(() => {
    if (menuBefore.current === menu) return
    menuBefore.current = menu
    const focused = document.activeElement
    if (focused === document.body || focused?.checkVisibility?.() === false) focusContent()
  }, [menu])
}
