import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { useRootFlag } from '../layout/useRootFlag.ts'
import { joinClassNames } from './joinClassNames.ts'
import './CardPage.css'

interface CardPageProps {
  /** Leaves room for the window buttons of macOS and lets the window be moved by the strip beside them. */
  readonly isDesktopMacWindow?: boolean
  /** For pages that are light whatever the theme. */
  readonly isAlwaysLight?: boolean
  /** A name for what the card holds. As long as it is the same, the card grows at its lower end only. */
  readonly content?: string
  readonly children: ReactNode
}

/** A page that holds one card: sign-in, landings, waiting and notices. */
export function CardPage({
  isDesktopMacWindow,
  isAlwaysLight = false,
  content,
  children,
}: CardPageProps) {
  useRootFlag('data-always-light', isAlwaysLight)
  const page = useRef<HTMLElement>(null)
  const card = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (content === undefined || !page.current || !card.current) return
    return holdTop(page.current, card.current)
  }, [content])
  return (
    <main
      ref={page}
      className={joinClassNames(
        'auth-page',
        isAlwaysLight && 'auth-shell-force-light',
        isDesktopMacWindow && 'auth-desktop-windowbar',
      )}
    >
      <div ref={card} className="auth-card">
        {children}
      </div>
    </main>
  )
}

/** Centres the card once for each size of the window, so that what appears in it moves nothing above. */
function holdTop(page: HTMLElement, card: HTMLElement): () => void {
  const release = () => {
    page.style.paddingTop = ''
    page.style.justifyContent = ''
  }
  const place = () => {
    release()
    page.style.paddingTop = `${card.offsetTop - page.offsetTop}px`
    page.style.justifyContent = 'start'
  }
  place()
  window.addEventListener('resize', place)
  return () => {
    window.removeEventListener('resize', place)
    release()
  }
}
