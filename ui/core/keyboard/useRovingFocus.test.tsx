import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { KeyedList } from './listKeys.ts'
import { useRovingFocus } from './useRovingFocus.ts'

// Letters are one word as long as no time passes between them.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const NAMES = ['Alpha', 'Beta', 'Off', 'Bravo', '삭제']

function List({
  names = NAMES,
  ...list
}: Omit<KeyedList, 'items'> & { readonly names?: readonly string[] }) {
  return (
    <nav {...useRovingFocus({ items: 'button', ...list })}>
      {names.map((name) => (
        <button key={name} type="button" disabled={name === 'Off'} aria-current={name === 'Beta'}>
          {name}
        </button>
      ))}
    </nav>
  )
}

const stops = () =>
  screen
    .getAllByRole('button')
    .filter(({ tabIndex }) => tabIndex === 0)
    .map(({ textContent }) => textContent)

it.each<[string, Omit<KeyedList, 'items'>, string, string]>([
  ['passes over what is disabled', {}, 'ArrowDown ArrowDown ArrowUp', 'Beta Bravo Beta'],
  ['stops at its ends', {}, 'ArrowUp End ArrowDown Home', 'Alpha 삭제 삭제 Alpha'],
  ['wraps around', { wraps: true }, 'ArrowUp ArrowDown', '삭제 Alpha'],
  ['lies in a row', { axis: 'horizontal' }, 'ArrowDown ArrowRight ArrowLeft', 'Alpha Beta Alpha'],
  ['visits all with one letter', {}, 'b B b', 'Beta Bravo Beta'],
  ['narrows down with a word', {}, 'b r a x', 'Beta Bravo Bravo Bravo'],
  ['finds a syllable by its first letter', {}, 'ㅅ', '삭제'],
])('%s', (_case, list, keys, visited) => {
  render(<List {...list} />)
  screen.getByText('Alpha').focus()
  const seen = keys.split(' ').map((key) => {
    fireEvent.keyDown(document.activeElement as Element, { key })
    return document.activeElement?.textContent
  })
  expect(seen.join(' ')).toBe(visited)
})

it.each([{ ctrlKey: true }, { metaKey: true }, { isComposing: true }, { keyCode: 229 }])(
  'leaves a key with %o alone',
  (more) => {
    render(<List />)
    expect(fireEvent.keyDown(screen.getByText('Alpha'), { key: 'b', ...more })).toBe(true)
  },
)

it('stops Tab at the focused item, else at the current one, else at the first', async () => {
  const { rerender } = render(<List />)
  expect(stops()).toEqual(['Beta'])
  screen.getByText('Bravo').focus()
  expect(stops()).toEqual(['Bravo'])
  rerender(<List names={['Off', 'Alpha', 'New']} />)
  await waitFor(() => expect(stops()).toEqual(['Alpha']))
})

it('stops Tab where the focus was last, also if items have come since', async () => {
  const { rerender } = render(<List names={['Alpha', 'Bravo']} />)
  screen.getByText('Bravo').focus()
  screen.getByText('Bravo').blur()
  rerender(<List names={['New', 'Alpha', 'Bravo']} />)
  await waitFor(() => expect(screen.getByText('New').tabIndex).toBe(-1))
  expect(stops()).toEqual(['Bravo'])
})

it('stops Tab at what a list of another kind calls chosen', () => {
  render(<List chosen=":last-child" />)
  expect(stops()).toEqual(['삭제'])
})

it('keeps the keys when the focused item goes: at the next one, else at the last', async () => {
  const { rerender } = render(<List />)
  screen.getByText('Alpha').focus()
  rerender(<List names={['Beta', 'Bravo', '삭제']} />)
  await waitFor(() => expect(document.activeElement?.textContent).toBe('Beta'))
  screen.getByText('삭제').focus()
  rerender(<List names={['Beta', 'Bravo']} />)
  await waitFor(() => expect(document.activeElement?.textContent).toBe('Bravo'))
})

function Folder({ documents }: { readonly documents: readonly string[] }) {
  const button = (name: string) => (
    <button key={name} type="button" aria-current={name === 'Open'}>
      {name}
    </button>
  )
  return (
    <nav {...useRovingFocus({ items: 'button' })}>
      {button('Open')}
      {button('Folder')}
      <div>{documents.map(button)}</div>
    </nav>
  )
}

it('goes on above when the focused item was alone in its folder', async () => {
  const { rerender } = render(<Folder documents={['Orders']} />)
  screen.getByText('Orders').focus()
  rerender(<Folder documents={[]} />)
  await waitFor(() => expect(document.activeElement?.textContent).toBe('Folder'))
})
