import { cleanup, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { catchLostFocus } from './focusPlace.ts'
import { useRovingFocus } from './useRovingFocus.ts'

let release = () => {}
beforeEach(() => {
  release = catchLostFocus()
})
afterEach(() => {
  cleanup()
  release()
})

interface Shown {
  readonly rows?: readonly string[]
  readonly members?: readonly string[]
  /** The member who stays, but without controls. */
  readonly answered?: string
  readonly hasToast?: boolean
  /** Another page brings its own tree. */
  readonly page?: number
}

function Page({
  rows = ['a', 'b', 'c'],
  members = ['d', 'e'],
  answered,
  hasToast = true,
  page = 1,
}: Shown) {
  return (
    <div>
      {hasToast && <button type="button">toast</button>}
      <main>
        <Tree key={page} rows={rows} />
        <ul>
          {members.map((name) => (
            <li key={name} aria-label={name}>
              <div>
                {name !== answered && <button type="button">remove {name}</button>}
                {name !== answered && <textarea defaultValue={`note on ${name}`} />}
              </div>
            </li>
          ))}
        </ul>
      </main>
    </div>
  )
}

function Tree({ rows }: { readonly rows: readonly string[] }) {
  return (
    <nav aria-label="tree" {...useRovingFocus({ items: '.row' })}>
      {rows.map((name) => (
        <div key={name}>
          <button type="button" className="row">
            {name}
          </button>
          <button type="button">menu of {name}</button>
        </div>
      ))}
    </nav>
  )
}

const focused = () => {
  const { activeElement } = document
  return (
    activeElement?.ariaLabel ??
    (activeElement?.closest('button')?.textContent || activeElement?.localName)
  )
}
const severalFrames = () => new Promise((resolve) => setTimeout(resolve, 100))

it.each<[string, string, Shown, string]>([
  ['the menu of a row', 'menu of b', { rows: ['a', 'c'] }, 'c'],
  ['the menu of the last row', 'menu of c', { rows: ['a', 'b'] }, 'b'],
  ['a row with its page', 'b', { rows: ['a', 'c'], page: 2 }, 'c'],
  ['the last row with its page', 'c', { rows: ['a', 'b'], page: 2 }, 'b'],
  ['a member', 'remove d', { members: ['e'] }, 'remove e'],
  ['the last member', 'remove e', { members: ['d'] }, 'remove d'],
  ['a member who was written about', 'note on d', { members: ['e'] }, 'e'],
  ['the controls of a member', 'remove d', { answered: 'd' }, 'd'],
  ['what stood beside the screen', 'toast', { hasToast: false }, 'main'],
])('the keys go on beside %s that went', async (_case, name, left, next) => {
  const { rerender } = render(<Page />)
  screen.getByText(name).focus()
  rerender(<Page {...left} />)
  await waitFor(() => expect(focused()).toBe(next))
})

it('nobody is moved who had left before, or has gone on since', async () => {
  const { rerender } = render(<Page />)
  screen.getByText('b').focus()
  screen.getByText('b').blur()
  await severalFrames()
  rerender(<Page rows={['a', 'c']} page={2} />)
  await severalFrames()
  expect(focused()).toBe('body')

  screen.getByText('c').focus()
  rerender(<Page rows={['a']} page={3} />)
  screen.getByText('remove d').focus()
  await severalFrames()
  expect(focused()).toBe('remove d')
})
