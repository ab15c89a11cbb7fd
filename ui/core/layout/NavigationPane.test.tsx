/*
 * Drives NavigationPane, its ResizeHandle and the layout rules with faked measurements. Element
 * widths come from a stubbed getBoundingClientRect and resizes from a stubbed ResizeObserver, so a
 * case sets containerWidth and then renders or calls measureAgain. Each case starts with a stored
 * width of 260, and many compare what the pane shows with what storage holds, since the two may
 * differ.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { NavigationPane } from './NavigationPane.tsx'
import { navPaneWidthBounds, normalizeNavPaneLayout } from './navPaneLayout.ts'
import { ResizeHandle } from './ResizeHandle.tsx'

/**
 * Has to equal the default preferenceKey of NavigationPane, or the panes would not read what is
 * stored here.
 */
const KEY = 'quorvane-document-navigation-v1'

let containerWidth = 1000
let measureAgain = () => {}

beforeEach(() => {
  containerWidth = 1000
  localStorage.setItem(KEY, '{"width":260}')
  // The aside always measures 200, whatever width its style asks for; everything else, its parent
  // included, measures containerWidth.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    return new DOMRect(0, 0, this.localName === 'aside' ? 200 : containerWidth)
  })
  vi.stubGlobal(
    'ResizeObserver',
    class {
      /**
       * Keeps the callback of the newest observer only, so measureAgain reaches the pane rendered
       * last.
       */
      constructor(measure: () => void) {
        measureAgain = () => act(measure)
      }
      observe() {}
      disconnect() {}
    },
  )
})

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

const storedWidth = () => JSON.parse(localStorage.getItem(KEY) ?? '').width
const shownWidth = () => screen.getByRole('complementary').style.width

function findHandle() {
  // Stands in for pointer capture. As hasPointerCapture answers false, endDrag does not go on to
  // releasePointerCapture.
  return Object.assign(screen.getByRole('separator'), {
    setPointerCapture: () => {},
    hasPointerCapture: () => false,
  })
}

function showPane() {
  render(<NavigationPane title="문서">목록</NavigationPane>)
  return findHandle()
}

// Numbers are clamped to 176 and 480; a width or a flag given as a string is not converted.
it.each([
  [{ width: 1000, collapsed: true }, 480, true],
  [{ width: 100, collapsed: 'true' }, 176, false],
  [{ width: '300' }, null, false],
  ['wide', null, false],
])('reads the stored %j', (stored, width, collapsed) => {
  expect(normalizeNavPaneLayout(stored)).toEqual({ width, collapsed })
})

// At 600 the share is 168, which the minimum raises to 176; at 1600 it is 544, cut to 480.
it.each([
  [600, 176, 176],
  [1000, 176, 280],
  [1300, 192, 403],
  [1600, 220, 480],
])('in %i px may be from %i to %i px wide', (container, min, max) => {
  expect(navPaneWidthBounds(container)).toEqual({ min, max })
})

// The container of 1000 px allows 176 to 280, so Shift with ArrowRight stops at 280 instead of
// 300. ArrowDown belongs to the other axis: nothing is stored and the event keeps its default
// action, which fireEvent reports as true.
it.each([
  [{ key: 'ArrowLeft' }, 240],
  [{ key: 'ArrowLeft', shiftKey: true }, 220],
  [{ key: 'ArrowRight', shiftKey: true }, 280],
  [{ key: 'Home' }, 176],
  [{ key: 'End' }, 280],
  [{ key: 'Enter' }, null],
  [{ key: 'ArrowDown' }, 260],
])('from 260 px, %j stores %s', (key, width) => {
  const isLeftToPage = fireEvent.keyDown(showPane(), key)
  expect([storedWidth(), isLeftToPage]).toEqual([width, width === 260])
})

// Moving from 500 to 470 takes 30 from 260. Storage changes only on release, and a drag called off
// earlier leaves nothing for the later pointerup to store.
it.each<[string, (handle: HTMLElement) => void, number]>([
  ['released', () => {}, 230],
  ['called off by Escape', (handle) => fireEvent.keyDown(handle, { key: 'Escape' }), 260],
  ['called off by the system', (handle) => fireEvent.pointerCancel(handle), 260],
])('follows a drag that is then %s', (_, interrupt, width) => {
  const handle = showPane()
  fireEvent.pointerDown(handle, { clientX: 500 })
  fireEvent.pointerMove(handle, { clientX: 470 })
  expect([shownWidth(), storedWidth()]).toEqual(['230px', 260])
  interrupt(handle)
  fireEvent.pointerUp(handle, { clientX: 470 })
  expect([shownWidth(), storedWidth()]).toEqual([`${width}px`, width])
})

// With the width reset to null the style is empty, and the handle reports the measured 200.
it('ignores the second button, and returns to its automatic width at a double click', () => {
  const handle = showPane()
  fireEvent.pointerDown(handle, { button: 2, clientX: 500 })
  fireEvent.pointerMove(handle, { clientX: 470 })
  expect(shownWidth()).toBe('260px')
  fireEvent.doubleClick(handle)
  expect([shownWidth(), handle.getAttribute('aria-valuetext')]).toEqual(['', '200 픽셀'])
})

// The bounds at 600 px are 176 to 176, yet the stored 260 survives and fits again at 1300. A width
// of 0 is skipped, so the last bounds stay.
it('gets its width back when a narrow window grows, and keeps it while hidden', () => {
  containerWidth = 600
  showPane()
  const widths = [600, 1300, 0].map((width) => {
    containerWidth = width
    measureAgain()
    return shownWidth()
  })
  expect(widths).toEqual(['176px', '260px', '260px'])
})

// All three share one key, so either button acts on every pane; the bare one ignores the flag and
// keeps its link reachable.
it('collapses on every screen at once, but not where it is bare', () => {
  render(
    ['문서', '테스트', '검토'].map((title) => (
      <NavigationPane key={title} title={title} bare={title === '검토'}>
        <a href="/">{title}</a>
      </NavigationPane>
    )),
  )
  fireEvent.click(screen.getByRole('button', { name: '문서 탐색 접기' }))
  expect(screen.getByRole('link').textContent).toBe('검토')
  fireEvent.click(screen.getByRole('button', { name: '테스트 탐색 펼치기', expanded: false }))
  expect(screen.getAllByRole('link')).toHaveLength(3)
})

it('is open while it has to say that its list could not be read, and then folds with the focus on its button', () => {
  localStorage.setItem(KEY, '{"collapsed":true}')
  const pane = (isListMissing: boolean) => (
    <NavigationPane title="문서" status="실패" isListMissing={isListMissing}>
      <a href="/">목록</a>
    </NavigationPane>
  )
  const { rerender } = render(pane(true))
  const isFolded = () => screen.getByText('실패').closest('[hidden]') !== null
  expect(isFolded()).toBe(false)
  // Puts the focus inside the part about to fold, where it would be lost if the pane did not move
  // it to the button.
  screen.getByRole('link').focus()
  rerender(pane(false))
  expect(isFolded()).toBe(true)
  expect(document.activeElement).toBe(screen.getByRole('button', { name: '문서 탐색 펼치기' }))
})

// The value stays 71 throughout, as nothing renders again: ArrowDown gives 73, cut to 72, and
// ArrowUp 69. With Home as the reset key, End does nothing. Pressing at 400 reports 40, releasing
// at 10 gives 1, raised to 18, and null ends the drag.
it('has a handle that also splits a height by percent', () => {
  const values: unknown[] = []
  const note = (value: number | null) => values.push(value)
  render(
    <ResizeHandle
      resizes="height"
      label="a"
      title="a"
      value={71}
      bounds={{ min: 18, max: 72 }}
      step={2}
      resetKey="Home"
      valueAt={(y) => y / 10}
      onDrag={note}
      onChange={note}
      onReset={() => values.push('reset')}
    />,
  )
  const handle = findHandle()
  for (const key of ['ArrowDown', 'ArrowUp', 'Home', 'End']) fireEvent.keyDown(handle, { key })
  fireEvent.pointerDown(handle, { clientY: 400 })
  fireEvent.pointerUp(handle, { clientY: 10 })
  expect(values).toEqual([72, 69, 'reset', 40, 18, null])
})

it('shows another search from its first row, and otherwise keeps its place', () => {
  const pane = (searched: string) => (
    <NavigationPane title="문서" searched={searched}>
      목록
    </NavigationPane>
  )
  const { rerender } = render(pane('pay'))
  // The text lies directly in the scrolling box, so this finds the box itself.
  const body = screen.getByText('목록')
  body.scrollTop = 300
  rerender(pane('pay'))
  expect(body.scrollTop).toBe(300)
  rerender(pane('paid'))
  expect(body.scrollTop).toBe(0)
})
