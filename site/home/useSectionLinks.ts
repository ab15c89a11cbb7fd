import { type RefObject, useEffect } from 'react'
import { prefersReducedMotion } from '../../ui/core/display/motion.ts'
import { HOME_NAV_SECTIONS } from '../content/home.ts'

/** Links to the sections work without a script. With one they glide, and leave the history alone. */
export function useSectionLinks(root: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const page = root.current
    const follow = (event: MouseEvent) => {
      const href = (event.target as Element).closest('a')?.getAttribute('href')
      const section = HOME_NAV_SECTIONS.find(({ id }) => href === `#${id}`)
      if (!section || event.ctrlKey || event.metaKey || event.shiftKey) return
      event.preventDefault()
      // By then the menu has closed, and the page may scroll again.
      requestAnimationFrame(() => scrollToSection(section.id))
    }
    page?.addEventListener('click', follow)
    return () => page?.removeEventListener('click', follow)
  }, [root])
}

function scrollToSection(id: string): void {
  const section = document.getElementById(id)
  section?.focus({ preventScroll: true })
  section?.scrollIntoView({ behavior: prefersReducedMotion() ? 'instant' : 'smooth' })
}
