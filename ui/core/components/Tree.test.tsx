import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { type ReactNode, useState } from 'react'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { Tree, TreeRow } from './Tree.tsx'

interface RowProps {
  readonly title: string
  readonly depth: number
}

interface FolderProps extends RowProps {
  readonly children?: ReactNode
  readonly onSelect?: undefined
}

function Page({ title, depth }: RowProps) {
  const isCurrent = title === 'cancel'
  return <TreeRow {...{ title, depth, isCurrent }} lead="GET" indent={0} onSelect={() => {}} />
}

function Folder({ title, depth, children, ...more }: FolderProps) {
  const [isOpen, setOpen] = useState(depth === 0)
  const toggle = { isOpen, label: `toggle ${title}`, onToggle: () => setOpen(!isOpen) }
  return (
    <>
      <TreeRow {...{ title, depth, toggle }} indent={0} onSelect={() => {}} {...more} />
      {isOpen && children}
    </>
  )
}

beforeEach(() => {
  render(
    <Tree label="tree" shownCount={3}>
      <Folder title="orders" depth={0}>
        <Folder title="returns" depth={1}>
          <Page title="refund" depth={2} />
        </Folder>
        <Page title="cancel" depth={1} />
      </Folder>
      <Folder title="empty" depth={0} />
      <Page title="guide" depth={0} />
    </Tree>,
  )
})

afterEach(cleanup)

const focusedTitle = () => document.activeElement?.getAttribute('title')
const stops = () =>
  screen
    .getAllByRole('button')
    .filter(({ tabIndex }) => tabIndex === 0)
    .map(({ title }) => title)

it.each([
  ['cancel', 'ArrowLeft ArrowRight', 'orders returns'],
  ['returns', 'ArrowRight ArrowRight ArrowRight ArrowLeft', 'returns refund refund returns'],
  ['orders', 'ArrowLeft ArrowLeft ArrowDown', 'orders orders empty'],
  ['empty', 'ArrowRight ArrowUp', 'empty cancel'],
  ['guide', 'ArrowLeft Home ArrowUp End', 'guide orders orders guide'],
  ['orders', 'g', 'guide'],
])('from %s, %s visits %s', async (start, keys, visited) => {
  screen.getByTitle(start).focus()
  const seen = []
  for (const key of keys.split(' ')) {
    await act(async () => fireEvent.keyDown(document.activeElement as Element, { key }))
    seen.push(focusedTitle())
  }
  expect(seen.join(' ')).toBe(visited)
  expect(stops()).toEqual([focusedTitle()])
})

it('is entered at the current row, and keeps the focus when that folds away', () => {
  expect(stops()).toEqual(['cancel'])
  screen.getByTitle('cancel').focus()
  fireEvent.click(screen.getByLabelText('toggle orders'))
  expect(focusedTitle()).toBe('orders')
})

it('is open after a double click, where a press only opens and closes', () => {
  cleanup()
  render(<Folder title="sender" depth={0} onSelect={undefined} />)
  const press = (detail: number) => {
    fireEvent.click(screen.getByTitle('sender'), { detail })
    return screen.getByTitle('sender').getAttribute('aria-expanded')
  }
  expect([1, 2, 1, 1, 2].map(press).join(' ')).toBe('false true false true true')
})
