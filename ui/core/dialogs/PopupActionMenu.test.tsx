import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PopupActionMenu } from './PopupActionMenu.tsx'

const onSelect = vi.fn()
const onPageKey = vi.fn()

const trigger = () => screen.getByRole('button', { name: '폴더 작업' })
const menu = () => screen.queryByRole('menu')
const focusedText = () => document.activeElement?.textContent
const press = (key: string) => fireEvent.keyDown(document.activeElement ?? document.body, { key })

beforeEach(() => {
  onSelect.mockClear()
  render(
    // biome-ignore lint/a11y/noStaticElementInteractions: stands for the page behind the menu
    <div onKeyDown={onPageKey}>
      <div data-testid="pane">
        <PopupActionMenu
          label="폴더 작업"
          actions={[
            { label: 'A', onSelect, disabled: true },
            { label: 'B', onSelect },
            { label: 'C', onSelect: () => onSelect(document.activeElement) },
          ]}
        >
          …
        </PopupActionMenu>
      </div>
      <input aria-label="elsewhere" />
    </div>,
  )
  fireEvent.click(trigger())
})

afterEach(cleanup)

it('walks over the enabled actions and wraps around', () => {
  const seen = [focusedText()]
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowUp', 'Home', 'End']) {
    press(key)
    seen.push(focusedText())
  }
  expect(seen).toEqual(['B', 'C', 'B', 'C', 'B', 'C'])
})

it('closes and gives the focus back before the action runs', () => {
  fireEvent.click(screen.getByText('C'))
  expect(onSelect).toHaveBeenCalledWith(trigger())
  expect(menu()).toBeNull()
})

it.each<[string, () => void, boolean]>([
  ['Escape', () => press('Escape'), true],
  ['a resize', () => fireEvent(window, new Event('resize')), true],
  ['a press elsewhere', () => fireEvent.pointerDown(screen.getByLabelText('elsewhere')), false],
  ['the focus going elsewhere', () => screen.getByLabelText('elsewhere').focus(), false],
  ['its trigger', () => fireEvent.click(trigger()), false],
])('closes by %s', (_case, close, givesFocusBack) => {
  expect(trigger().getAttribute('aria-expanded')).toBe('true')
  act(close)
  expect(menu()).toBeNull()
  if (givesFocusBack) expect(document.activeElement).toBe(trigger())
})

it.each([
  { shiftKey: false, goesOn: true },
  { shiftKey: true, goesOn: false },
])('is left by Tab from its trigger, and opened by ↓ there: %o', ({ shiftKey, goesOn }) => {
  expect(fireEvent.keyDown(screen.getByText('B'), { key: 'Tab', shiftKey })).toBe(goesOn)
  expect([menu(), document.activeElement]).toEqual([null, trigger()])
  press('ArrowDown')
  expect(focusedText()).toBe('B')
})

it('follows its trigger while it scrolls, and closes when that leaves the window', () => {
  const box = vi.spyOn(trigger(), 'getBoundingClientRect')
  box.mockReturnValue(new DOMRect(100, 200, 28, 28))
  fireEvent.scroll(screen.getByLabelText('elsewhere'))
  expect(menu()?.style.top).toBe('4px')
  fireEvent.scroll(screen.getByTestId('pane'))
  expect(menu()?.style.top).toBe('232px')
  box.mockReturnValue(new DOMRect(100, -29, 28, 28))
  fireEvent.scroll(screen.getByTestId('pane'))
  expect(menu()).toBeNull()
})
