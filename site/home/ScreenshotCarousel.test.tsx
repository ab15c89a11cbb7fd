/*
 * Drives the rendered carousel through fake timers and stubbed browser services, so that
 * visibility, decoding and reduced motion are under the tests' control. Each test renders, reports
 * a share in view, lets time pass and reads the position from the current slide's label. The
 * module variables are the switches behind the stubs and are set anew before each test.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { FEATURE_TABS } from '../content/home.ts'
import { ScreenshotCarousel } from './ScreenshotCarousel.tsx'

const { slides } = FEATURE_TABS[0]
/**
 * Set by the observer stub to the callback of the newest observer, so it can be called only after
 * a render.
 */
let reportShare: (entries: { intersectionRatio: number }[]) => void
let motion: EventTarget & { matches: boolean }
let brokenImage: string
let isTabHidden: boolean

beforeEach(() => {
  vi.useFakeTimers()
  // One shared object stands for each media query, so an event dispatched on it reaches whoever
  // subscribed.
  motion = Object.assign(new EventTarget(), { matches: false })
  // Matched as a part of the image address; a test sets it to a piece of the name that should fail
  // to decode.
  brokenImage = 'none'
  isTabHidden = false
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => isTabHidden)
  vi.stubGlobal('matchMedia', () => motion)
  vi.stubGlobal(
    'Image',
    class {
      src = ''
      decode = () =>
        this.src.includes(brokenImage) ? Promise.reject(new Error()) : Promise.resolve()
    },
  )
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(callback: typeof reportShare) {
        reportShare = callback
      }
      observe() {}
      disconnect() {}
    },
  )
})
afterEach(cleanup)

const carousel = (isSuspended = false, shown = slides) => (
  <ScreenshotCarousel
    language="ko"
    label="작성"
    slides={shown}
    isSuspended={isSuspended}
    onPreview={() => {}}
  />
)
/**
 * The async act also lets the decode promise settle, which starts only once the carousel is in
 * view.
 */
const see = (intersectionRatio: number) => act(async () => reportShare([{ intersectionRatio }]))
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
/**
 * Reads the leading number of a label such as "2 / 3: title", giving 2; without a current slide it
 * gives NaN.
 */
const position = () =>
  Number.parseInt(document.querySelector('.is-current')?.getAttribute('aria-label') ?? '', 10)
const button = (name: string) => screen.getByRole('button', { name })
/**
 * The hover hook reads only type, pointerType and target, so a plain event with pointerType added
 * is enough.
 */
const point = (target: Element, pointerType: string) =>
  fireEvent(target, Object.assign(new Event('pointermove', { bubbles: true }), { pointerType }))

/**
 * Exactly 0.2 is the lowest share that counts as in view, so playback can begin from here.
 */
async function watch(shown = slides) {
  const view = render(carousel(false, shown))
  await see(0.2)
  return view
}

/**
 * Starts or ends one reason to wait; the test awaits the result, so a hold may be asynchronous.
 */
type Hold = (isHeld: boolean, view: ReturnType<typeof render>) => unknown
const HOLDS: Record<string, Hold> = {
  'less than a fifth in view': (isHeld) => see(isHeld ? 0.19 : 0.2),
  'a hidden tab': (isHeld) => {
    // The flag changes before the event, because the listener makes React read document.hidden at
    // once.
    isTabHidden = isHeld
    fireEvent(document, new Event('visibilitychange'))
  },
  'the mouse': (isHeld) => point(isHeld ? screen.getByRole('region') : document.body, 'mouse'),
  'something in front': (isHeld, view) => view.rerender(carousel(isHeld)),
  'the pause button': (isHeld) =>
    fireEvent.click(button(isHeld ? '자동 넘김 일시정지' : '자동 넘김 재생')),
}

// 5000 of the 6000 ms have passed when the hold begins. A timer that merely resumed would fire
// 1000 ms after the release; still being on slide 1 after 5999 ms proves that the count began
// anew.
it.each(Object.entries(HOLDS))('waits for %s, and then a whole interval', async (_, hold) => {
  const view = await watch()
  await wait(5000)
  await hold(true, view)
  await wait(20_000)
  await hold(false, view)
  await wait(5999)
  expect(position()).toBe(1)
  await wait(1)
  expect(position()).toBe(2)
})

it('goes on under a finger and with the focus on its play button; other focus stops it for good', async () => {
  await watch()
  point(screen.getByRole('region'), 'touch')
  act(() => button('자동 넘김 일시정지').focus())
  // Reaches slide 2 after 6000 ms, and the further 600 ms finish the slide. Focus on the next
  // button then pauses for good, so blurring it and waiting 20 seconds changes nothing.
  await wait(6000)
  await wait(600)
  act(() => button('다음 화면').focus())
  act(() => button('다음 화면').blur())
  await wait(20_000)
  expect(position()).toBe(2)
})

it('stops in front of a broken picture, which the buttons still reach', async () => {
  brokenImage = 'document-editor'
  await watch()
  await wait(20_000)
  expect(position()).toBe(1)
  // A press does not wait for decoding, unlike the automatic advance.
  fireEvent.click(button('다음 화면'))
  expect(position()).toBe(2)
})

it('wraps backward, keeps the focus, and ignores a press while it slides', async () => {
  await watch()
  const picture = button('API 문서 살펴보기 실제 화면 크게 보기')
  act(() => picture.focus())
  // From index 0 of three slides, left gives (0 - 1 + 3) % 3 = 2, shown as position 3. The click
  // that follows falls into the transition and moves nothing.
  fireEvent.keyDown(picture, { key: 'ArrowLeft' })
  fireEvent.click(button('다음 화면'))
  expect(position()).toBe(3)
  expect(document.activeElement).toBe(button('변경안 작성 실제 화면 크게 보기'))
  expect(document.querySelector('[style*="direction: -1"] > .is-leaving')).not.toBeNull()
  await wait(600)
  expect(document.querySelector('.is-leaving')).toBeNull()
})

it('pauses when reduced motion is asked for, and then changes without sliding', async () => {
  await watch()
  // Set before the event, as subscribers look the value up again when it arrives. Play then
  // overrides the pause, but the change at 6000 ms leaves no outgoing slide.
  motion.matches = true
  act(() => void motion.dispatchEvent(new Event('change')))
  fireEvent.click(button('자동 넘김 재생'))
  await wait(6000)
  expect([position(), document.querySelector('.is-leaving')]).toEqual([2, null])
})

it('never moves a single slide', async () => {
  await watch(slides.slice(0, 1))
  await wait(6000)
  // A lone slide's neighbour is itself, so the position would read 1 either way; only an outgoing
  // slide would betray a move.
  expect(document.querySelector('.is-leaving')).toBeNull()
})
