import { useEffect } from 'react'

/** While active, nothing under the page's root can be reached, and the page does not scroll. */
export function usePageLock(isActive: boolean): void {
  useEffect(() => {
    if (!isActive) return
    const root = document.getElementById('root')
    const wasInert = root?.hasAttribute('inert') ?? false
    const { overflow } = document.body.style
    root?.toggleAttribute('inert', true)
    document.body.style.overflow = 'hidden'
    return () => {
      root?.toggleAttribute('inert', wasInert)
      document.body.style.overflow = overflow
    }
  }, [isActive])
}
