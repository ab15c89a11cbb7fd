/*
 * Hides the parts below the window at the first scroll and plays each one's entrance when it comes
 * into view. The effect only arms the scroll listener; hideLowerParts then creates paused
 * animations and an observer that plays them. One abort signal ties it together: unmounting,
 * printing or a wish for reduced motion ends it, and waiting parts show. Elements already revealed
 * are remembered across such restarts.
 */
import { type RefObject, useEffect, useState } from 'react'
import { useReducedMotion } from './reducedMotion.ts'

const TEXT = { transform: 'translateY(20px)', duration: 620 }
const SCREEN = { transform: 'translateY(24px) scale(0.985)', duration: 760 }
const EASING = 'cubic-bezier(.22, 1, .36, 1)'
/**
 * Caps the stagger: at 75 ms a step, positions 0 to 3 wait 0, 75, 150 and 150 ms.
 */
const LONGEST_DELAY_MS = 150

/**
 * Groups without a motion use TEXT, and those without a stagger start together. Selectors that
 * match nothing are simply passed over.
 */
const REVEAL_GROUPS: readonly { selector: string; motion?: typeof TEXT; stagger?: number }[] = [
  { selector: '.qv-plain-audience-heading' },
  { selector: '.qv-plain-audience-list > article', stagger: 75 },
  { selector: '.qv-plain-audience-note' },
  { selector: '.qv-plain-features .qv-plain-section-heading' },
  { selector: '.qv-plain-feature-tabs' },
  { selector: '.qv-plain-feature-panel' },
  { selector: '.qv-plain-ai-note' },
  { selector: '.qv-lux-download-heading' },
  { selector: '.qv-lux-download-grid', motion: SCREEN },
  { selector: '.qv-lux-download-footnote, .qv-lux-download-help' },
  { selector: '.qv-plain-faq .qv-plain-section-heading' },
  { selector: '.qv-plain-faq-list' },
  { selector: '.qv-plain-contact-intro' },
  { selector: '.qv-plain-contact-form', motion: SCREEN },
  { selector: '.qv-plain-footer > .qv-plain-shell' },
]

/** What lies below the window rises into place, once, when it is scrolled to. */
export function useScrollReveal(root: RefObject<HTMLElement | null>): void {
  const isStill = useReducedMotion()
  // Kept in state so that it outlives reruns of the effect; otherwise a change of the motion
  // setting could hide parts that have already been shown. Weak, so removed elements can be freed.
  const [revealed] = useState(() => new WeakSet<Element>())
  useEffect(() => {
    const page = root.current
    if (isStill || !page?.animate || typeof IntersectionObserver === 'undefined') return
    const watching = new AbortController()
    const { signal } = watching
    // Until somebody scrolls nothing is hidden, so a picture of the whole page has all of it.
    window.addEventListener('scroll', () => hideLowerParts(page, revealed, signal), {
      signal,
      once: true,
    })
    // Paper has no scrolling, so parts still waiting would print as blank space.
    window.addEventListener('beforeprint', () => watching.abort(), { signal })
    return () => watching.abort()
  }, [root, isStill, revealed])
}

/** When the signal ends, all that still waits shows at once. */
function hideLowerParts(page: HTMLElement, revealed: WeakSet<Element>, signal: AbortSignal): void {
  // Holds only elements that are hidden now; an entry leaves as soon as its element is revealed.
  const pending = new Map<Element, Animation>()
  // The negative bottom margin makes a part wait until it reaches 24px into the window.
  const watch = new IntersectionObserver(
    (entries) => {
      for (const { target, isIntersecting } of entries) if (isIntersecting) reveal(target)?.play()
    },
    { rootMargin: '0px 0px -24px 0px' },
  )
  // Does the bookkeeping and hands back the animation, leaving the caller to play it or cancel it.
  // An element that is no longer pending gives undefined, hence the optional calls.
  const reveal = (element: Element) => {
    const animation = pending.get(element)
    revealed.add(element)
    pending.delete(element)
    watch.unobserve(element)
    return animation
  }

  for (const { selector, motion = TEXT, stagger = 0 } of REVEAL_GROUPS) {
    page.querySelectorAll(selector).forEach((element, position) => {
      const { top, width, height } = element.getBoundingClientRect()
      // With a window 800px high, a part whose top is at 799 stays as it is and one at 800 is
      // hidden. Parts without a size are left alone too.
      if (revealed.has(element) || top < window.innerHeight || !width || !height) return
      const delay = Math.min(position * stagger, LONGEST_DELAY_MS)
      const animation = element.animate(
        { opacity: [0, 1], transform: [motion.transform, 'none'] },
        { duration: motion.duration, delay, easing: EASING, fill: 'backwards' },
      )
      // Paused at its start, the animation holds the first keyframe, opacity 0. The backwards fill
      // is what keeps that true during a delay; after the end the element's own styles apply
      // again.
      animation.pause()
      pending.set(element, animation)
      watch.observe(element)
    })
  }

  // Keyboard focus can enter a part before it is scrolled to. Cancelling removes the effect at
  // once, so the focused control is visible without waiting for the entrance.
  const showFocused = ({ target }: FocusEvent) => {
    for (const element of pending.keys())
      if (element.contains(target as Node)) reveal(element)?.cancel()
  }
  page.addEventListener('focusin', showFocused, { signal })
  // Cancelling, unlike playing, lifts the hidden state immediately, which printing depends on.
  signal.addEventListener('abort', () => {
    watch.disconnect()
    for (const animation of pending.values()) animation.cancel()
  })
}
