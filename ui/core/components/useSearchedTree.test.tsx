import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { matchesSearchTerms } from '../display/searchTerms.ts'
import { useSearchText } from '../state/useSearchText.ts'
import { Tree, TreeRow } from './Tree.tsx'
import { TreeSearchBox } from './TreeSearchBox.tsx'
import { useSearchedTree } from './useSearchedTree.ts'

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

const TITLES = ['Create user group', 'Create User', 'Delete user']

function Documents({
  isAnswered = true,
  open,
}: {
  isAnswered?: boolean
  open(title: string): void
}) {
  const search = useSearchText()
  const found = TITLES.filter((title) => isAnswered && matchesSearchTerms(search.query, title))
  const toggle = { isOpen: true, label: 'close', onToggle: () => open('nothing') }
  const place = { depth: 0, indent: 0 }
  return (
    <div>
      <TreeSearchBox search={search} label="search" caption="" />
      <div ref={useSearchedTree(search.query)}>
        <Tree label="documents" shownCount={found.length}>
          {isAnswered && (
            <>
              <TreeRow {...place} title="delete" toggle={toggle} />
              <TreeRow {...place} title="Users" toggle={toggle} onSelect={() => open('Users')} />
            </>
          )}
          {found.map((title) => (
            <TreeRow key={title} {...place} title={title} onSelect={() => open(title)} />
          ))}
        </Tree>
      </div>
    </div>
  )
}

function search(text: string) {
  const field = screen.getByRole('searchbox')
  field.focus()
  fireEvent.change(field, { target: { value: text } })
  return (key: string, more = {}) => fireEvent.keyDown(field, { key, ...more })
}
const focusedTitle = () => document.activeElement?.getAttribute('title')

it.each([
  ['user', 'Create user group'],
  ['create user', 'Create User'],
  ['delete', 'Delete user'],
  ['users', 'Users'],
])('goes from the search for "%s" to "%s" by ↓, and opens it by Enter', (text, title) => {
  const open = vi.fn()
  render(<Documents open={open} />)
  search(text)('ArrowDown')
  expect(focusedTitle()).toBe(title)
  expect(open).not.toHaveBeenCalled()
  search(text)('Enter')
  expect(open.mock.calls).toEqual([[title]])
})

it('leaves the keys to a syllable that is being composed', () => {
  const open = vi.fn()
  render(<Documents open={open} />)
  const press = search('user')
  for (const key of ['ArrowDown', 'Enter']) expect(press(key, { isComposing: true })).toBe(true)
  expect([focusedTitle(), open.mock.calls]).toEqual(['search', []])
})

it.each([
  [() => {}, [['Delete user']]],
  [(press: ReturnType<typeof search>) => press('x'), []],
  [() => screen.getByRole('searchbox').blur(), []],
  [() => search('delete'), []],
  [() => vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000), []],
])('opens a hit that comes after the key, unless the user goes on (%#)', (goOn, opened) => {
  const open = vi.fn()
  const { rerender } = render(<Documents isAnswered={false} open={open} />)
  const press = search('delete user')
  press('Enter')
  goOn(press)
  rerender(<Documents open={open} />)
  expect(open.mock.calls).toEqual(opened)
})
