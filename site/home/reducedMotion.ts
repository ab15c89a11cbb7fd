/*
 * Gives components the visitor's wish for reduced motion as a value that rerenders them when the
 * media query changes.
 */
import { useSyncExternalStore } from 'react'
import { prefersReducedMotion } from '../../ui/core/display/motion.ts'

/** Also follows a change while the page is open. */
export function useReducedMotion(): boolean {
  // The server cannot know the setting, so prerendering and hydration assume that motion is
  // allowed.
  return useSyncExternalStore(subscribe, prefersReducedMotion, () => false)
}

function subscribe(onChange: () => void) {
  const watched = window.matchMedia('(prefers-reduced-motion: reduce)')
  watched.addEventListener('change', onChange)
  return () => watched.removeEventListener('change', onChange)
}
