import { useEffect } from 'react'

/** While active, the page does not scroll, and only the window's own buttons can be reached in it. */
export function usePageLock(isActive: boolean): void {
  useEffect(() => {
    if (!isActive) return
    const parts = document.querySelectorAll('#root > :not(.app-titlebar, [inert])')
    const { overflow } = document.body.style
    for (const part of parts) part.toggleAttribute('inert', true)
    document.body.style.overflow = 'hidden'
    return () => {
      for (const part of parts) part.removeAttribute('inert')
      document.body.style.overflow = overflow
    }
  }, [isActive])
}
