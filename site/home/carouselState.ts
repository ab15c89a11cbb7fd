export const CAROUSEL_AUTOPLAY_MS = 6000
export const CAROUSEL_TRANSITION_MS = 600

export type Direction = 1 | -1

export interface CarouselState {
  readonly currentIndex: number
  /** The slide that is moving out. */
  readonly leavingIndex: number | null
  readonly slideDirection: Direction
  /** Switched off by the visitor, or by the wish for reduced motion. */
  readonly isPaused: boolean
}

export const FIRST_SLIDE: CarouselState = {
  currentIndex: 0,
  leavingIndex: null,
  slideDirection: 1,
  isPaused: false,
}

/** The slide beside this one, around both ends. */
export function neighbourOf(index: number, direction: Direction, count: number): number {
  return (index + direction + count) % count
}

/** A visitor's choice always pauses; during a transition it does nothing else. */
export function goToSlide(
  state: CarouselState,
  index: number,
  direction: Direction,
  isStill: boolean,
): CarouselState {
  const stays = index === state.currentIndex || state.leavingIndex !== null
  return { ...(stays ? state : moveTo(state, index, direction, isStill)), isPaused: true }
}

export function moveTo(
  state: CarouselState,
  index: number,
  direction: Direction,
  isStill: boolean,
): CarouselState {
  return {
    ...state,
    currentIndex: index,
    leavingIndex: isStill ? null : state.currentIndex,
    slideDirection: direction,
  }
}
