import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { Tree, TreeRow } from './Tree.tsx'

afterEach(cleanup)

it('is one stop for the Tab key; the arrow keys walk, open and close', () => {
  const onToggle = vi.fn()
  const folder = (title: string, isOpen: boolean) => (
    <TreeRow
      title={title}
      indent={0}
      toggle={{ isOpen, label: `toggle ${title}`, onToggle: () => onToggle(title) }}
      onSelect={() => {}}
    />
  )
  render(
    <Tree label="tree">
      {folder('open', true)}
      <TreeRow title="document" indent={12} isCurrent onSelect={() => {}} />
      {folder('closed', false)}
    </Tree>,
  )
  const stops = () =>
    screen
      .getAllByRole('button')
      .filter(({ tabIndex }) => tabIndex === 0)
      .map(({ textContent }) => textContent)
  expect(stops()).toEqual(['document'])
  act(() => screen.getByRole('button', { name: 'open' }).focus())
  expect(stops()).toEqual(['open'])
  const press = (key: string) => {
    fireEvent.keyDown(document.activeElement as Element, { key })
    return document.activeElement?.textContent
  }
  expect(press('ArrowUp')).toBe('open')
  press('ArrowRight')
  expect(onToggle).not.toHaveBeenCalled()
  press('ArrowLeft')
  expect(press('ArrowDown')).toBe('document')
  press('ArrowRight')
  expect(press('ArrowDown')).toBe('closed')
  press('ArrowLeft')
  press('ArrowRight')
  expect(onToggle.mock.calls).toEqual([['open'], ['closed']])
})
