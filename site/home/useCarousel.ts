/*
 * Runs the carousel's clock and turns presses into state changes. Visibility, hover, pause,
 * decoding and the transition are combined into one condition, and a single timer lives exactly as
 * long as that condition holds. Moves go through the pure functions of carouselState: the timer
 * uses moveTo, visitors use goToSlide, which also pauses.
 */
import { type RefObject, useEffect, useState, useSyncExternalStore } from 'react'
import {
  CAROUSEL_AUTOPLAY_MS,
  CAROUSEL_TRANSITION_MS,
  type Direction,
  FIRST_SLIDE,
  goToSlide,
  moveTo,
  neighbourOf,
} from './carouselState.ts'
import { useReducedMotion } from './reducedMotion.ts'

/**
 * A fifth of the figure: 0.19 holds playback, 0.2 allows it.
 */
const VISIBLE_SHARE = 0.2

/** Advances by itself, but only while somebody can watch and the next picture is ready. */
export function useCarousel(
  figure: RefObject<HTMLElement | null>,
  urls: readonly (string | undefined)[],
  isSuspended: boolean,
) {
  const [state, setState] = useState(FIRST_SLIDE)
  const { currentIndex, leavingIndex, isPaused } = state
  const isStill = useReducedMotion()
  const isInView = useIsInView(figure)
  const isHovered = useIsHovered(figure)
  const isPageVisible = useSyncExternalStore(
    followVisibility,
    () => !document.hidden,
    () => true,
  )
  const nextIndex = neighbourOf(currentIndex, 1, urls.length)
  // Out of view no address is passed, so the next picture is not requested ahead until the
  // carousel has been seen.
  const isNextDecoded = useIsDecoded(isInView ? urls[nextIndex] : undefined)

  useEffect(() => {
    // Only turning the wish on pauses; turning it off does not resume, and the visitor may still
    // press play.
    if (isStill) setState((now) => ({ ...now, isPaused: true }))
  }, [isStill])

  const isWatched = isInView && isPageVisible && !isSuspended
  // The transition counts as a hold, so the next interval starts after it: sliding changes come at
  // least 6000 + 600 ms apart.
  const isHeld = isPaused || isHovered || leavingIndex !== null
  const isAutoplaying = urls.length > 1 && isWatched && !isHeld && isNextDecoded
  // Losing the condition clears the timer and regaining it starts a full interval. nextIndex is a
  // dependency so that, without a transition, each change still starts a new timer.
  useEffect(() => {
    if (!isAutoplaying) return
    const advance = () => setState((now) => moveTo(now, nextIndex, 1, isStill))
    const timer = setTimeout(advance, CAROUSEL_AUTOPLAY_MS)
    return () => clearTimeout(timer)
  }, [isAutoplaying, nextIndex, isStill])

  // Ends the transition. Until leavingIndex is null again, presses move nothing and autoplay
  // waits.
  useEffect(() => {
    if (leavingIndex === null) return
    const settle = () => setState((now) => ({ ...now, leavingIndex: null }))
    const timer = setTimeout(settle, CAROUSEL_TRANSITION_MS)
    return () => clearTimeout(timer)
  }, [leavingIndex])

  // The index comes from the last render, but the updater checks the newest state: two equal
  // presses before a render aim at the same slide, and the second only pauses.
  const goTo = (index: number, direction: Direction) =>
    setState((now) => goToSlide(now, index, direction, isStill))
  return {
    ...state,
    // Moves by list order, without wrapping: from index 0 to 2 it slides forward, from 2 to 0
    // backward.
    show: (index: number) => goTo(index, index > currentIndex ? 1 : -1),
    step: (direction: Direction) =>
      goTo(neighbourOf(currentIndex, direction, urls.length), direction),
    setPaused: (isPaused: boolean) => setState((now) => ({ ...now, isPaused })),
  }
}

function useIsInView(figure: RefObject<HTMLElement | null>): boolean {
  const [isInView, setInView] = useState(false)
  useEffect(() => {
    if (!figure.current) return
    // Several entries may arrive together, oldest first, so the last one tells the present share.
    // The 0 threshold also reports the figure leaving entirely.
    const watch = new IntersectionObserver(
      (entries) => setInView((entries.at(-1)?.intersectionRatio ?? 0) >= VISIBLE_SHARE),
      { threshold: [0, VISIBLE_SHARE] },
    )
    watch.observe(figure.current)
    return () => watch.disconnect()
  }, [figure])
  return isInView
}

/** By movement, not by entering: a resting mouse under which the page scrolls holds nothing. */
function useIsHovered(figure: RefObject<HTMLElement | null>): boolean {
  const [isHovered, setHovered] = useState(false)
  useEffect(() => {
    const element = figure.current
    if (!element) return
    // Moves are heard on the whole document, so one outside the figure also ends the hover.
    // Leaving and cancelling fail the type test and give false; touch and pen are ignored.
    const follow = ({ type, pointerType, target }: PointerEvent) => {
      if (pointerType !== 'mouse') return
      setHovered(type === 'pointermove' && element.contains(target as Node))
    }
    const watching = new AbortController()
    const { signal } = watching
    document.addEventListener('pointermove', follow, { signal })
    element.addEventListener('pointerleave', follow, { signal })
    element.addEventListener('pointercancel', follow, { signal })
    return () => watching.abort()
  }, [figure])
  return isHovered
}

/** Never, for a picture that is broken. */
function useIsDecoded(url: string | undefined): boolean {
  // Holds the address, not a flag: when url changes, the comparison below is false in that very
  // render, before an effect has run.
  const [decodedUrl, setDecodedUrl] = useState<string | null>(null)
  useEffect(() => {
    if (!url) return
    let isWanted = true
    const image = new Image()
    image.src = url
    image.decode().then(
      () => isWanted && setDecodedUrl(url),
      () => {},
    )
    // A decode that finishes after the address has changed must not mark the old picture as ready.
    return () => {
      isWanted = false
    }
  }, [url])
  return decodedUrl === url
}

function followVisibility(onChange: () => void) {
  document.addEventListener('visibilitychange', onChange)
  return () => document.removeEventListener('visibilitychange', onChange)
}
