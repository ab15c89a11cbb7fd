import type { ReactNode } from 'react'
import { useRootFlag } from '../layout/useRootFlag.ts'
import { joinClassNames } from './joinClassNames.ts'

interface CardPageProps {
  /** Leaves room for the window buttons of macOS and lets the window be moved by the strip beside them. */
  readonly isDesktopMacWindow?: boolean
  /** For pages that are light whatever the theme. */
  readonly isAlwaysLight?: boolean
  readonly children: ReactNode
}

/** A page that holds one card: sign-in, landings, waiting and notices. */
export function CardPage({ isDesktopMacWindow, isAlwaysLight = false, children }: CardPageProps) {
  useRootFlag('data-always-light', isAlwaysLight)
  return (
    <main
      className={joinClassNames(
        'auth-page',
        isAlwaysLight && 'auth-shell-force-light',
        isDesktopMacWindow && 'auth-desktop-windowbar',
      )}
    >
      <div className="auth-card">{children}</div>
    </main>
  )
}
