import type { ReactNode } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useContentMotion } from '../../core/display/useContentMotion.ts'
import './MenuEntrance.css'

interface MenuEntranceProps {
  readonly menu: string
  readonly children: ReactNode
}

/** Moves in what a menu shows. The sheet around it stands still, and is not drawn again for it. */
export function MenuEntrance({ menu, children }: MenuEntranceProps) {
  const entrance = useContentMotion(menu, 'ui-page-enter')
  return <div className={joinClassNames('app-main-content', entrance)}>{children}</div>
}
