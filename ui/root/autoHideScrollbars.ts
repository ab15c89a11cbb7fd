const SHOWN_MS = 800

/** Scrollbars show only while something scrolls. The returned function ends that. */
export function enableAutoHideScrollbars(): () => void {
  const root = document.documentElement
  const timers = new Map<HTMLElement, number>()

  const hide = (element: HTMLElement) => {
    timers.delete(element)
    delete element.dataset.desktopScrolling
  }
  const handleScroll = ({ target }: Event) => {
    const element = target === document ? document.scrollingElement : target
    // A text editor draws anew what was marked, and breaks a syllable that is being composed there.
    if (!(element instanceof HTMLElement) || element.isContentEditable) return
    window.clearTimeout(timers.get(element))
    element.dataset.desktopScrolling = 'true'
    timers.set(
      element,
      window.setTimeout(() => hide(element), SHOWN_MS),
    )
  }

  root.dataset.autoHideScrollbars = 'true'
  document.addEventListener('scroll', handleScroll, { capture: true, passive: true })
  return () => {
    document.removeEventListener('scroll', handleScroll, { capture: true })
    for (const [element, timer] of timers) {
      window.clearTimeout(timer)
      hide(element)
    }
    delete root.dataset.autoHideScrollbars
  }
}
