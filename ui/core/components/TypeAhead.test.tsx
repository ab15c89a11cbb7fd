import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { afterSyllable } from '../keyboard/earlySyllable.ts'
import { LatePart } from './LatePart.tsx'
import { TypeAhead } from './TypeAhead.tsx'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const Editor = () => 'Editor'

it.each([
  ['its end', (field: HTMLElement) => fireEvent.compositionEnd(field), 100],
  ['a pause', () => {}, 1100],
])('an editor that comes in the middle of a syllable waits for %s', async (_, end, wait) => {
  vi.useFakeTimers()
  const load = afterSyllable(async () => Editor)
  render(
    <LatePart load={load} waiting={<TypeAhead label="Loading" />}>
      {(Late) => <Late />}
    </LatePart>,
  )
  const field = screen.getByRole('textbox')
  fireEvent.compositionUpdate(field)
  for (let syllable = 0; syllable < 5; syllable += 1) {
    await act(() => vi.advanceTimersByTimeAsync(300))
    // One letter ends a syllable and begins the next.
    fireEvent.compositionEnd(field)
    fireEvent.compositionUpdate(field)
  }
  expect(screen.queryByText('Editor')).toBeNull()
  end(field)
  await act(() => vi.advanceTimersByTimeAsync(wait))
  screen.getByText('Editor')
})
