export function prefersReducedMotion(): boolean {
  return window.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false
}

/** A duration of the style sheet in milliseconds; 0 for a person who prefers reduced motion. */
export function motionDurationMs(property: string, fallback: number): number {
  if (typeof window === 'undefined' || prefersReducedMotion()) return 0
  const value = getComputedStyle(document.documentElement).getPropertyValue(property).trim()
  const number = Number.parseFloat(value)
  if (Number.isNaN(number)) return fallback
  return value.endsWith('ms') ? number : number * 1000
}
