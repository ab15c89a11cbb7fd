import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Skeleton } from '../components/Skeleton.tsx'
import { useArrival } from './arrival.ts'
import { ScreenLayer } from './ScreenLayer.tsx'

beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

type Names = Readonly<Record<string, boolean>>

/** Layers by name, each with whether its content is there. */
function Layers({ open, layers }: { readonly open: string; readonly layers: Names }) {
  const { inSight, hold } = useArrival(open, (former) => former in layers)
  return Object.entries(layers).map(([name, isThere]) => (
    <ScreenLayer key={name} isActive={name === open} isInSight={name === inSight} hold={hold}>
      <Nested name={name} isThere={isThere} />
    </ScreenLayer>
  ))
}

/** What a layer waits for may lie in a layer of its own, as with the documents pages. */
function Nested({ name, isThere }: { readonly name: string; readonly isThere: boolean }) {
  const { inSight, hold } = useArrival(name, () => true)
  return (
    <ScreenLayer isActive isInSight={inSight === name} hold={hold}>
      {isThere ? name : <Skeleton label={name} />}
    </ScreenLayer>
  )
}

const inSight = () =>
  screen
    .getAllByText(/./)
    .filter((element) => !element.closest('[hidden], [data-arriving]'))
    .map((element) => element.textContent)

it('keeps the former layer in sight until the open one is complete, but not for long', () => {
  const steps: readonly (readonly [string, Names])[] = [
    ['a', { a: true, b: false, c: true }],
    ['b', { a: true, b: false, c: true }],
    ['b', { a: true, b: true, c: true }],
    ['c', { a: true, b: true, c: true }],
    ['a', { a: false, b: true, c: true }],
    ['b', { a: false, b: true, c: true }],
    ['a', { a: false, b: true, c: true }],
  ]
  const { rerender } = render(<Layers open="c" layers={{}} />)
  const seen = steps.map(([open, layers]) => {
    rerender(<Layers open={open} layers={layers} />)
    return inSight()
  })
  expect(seen).toEqual([['a'], ['a'], ['b'], ['c'], ['c'], ['b'], ['b']])
  act(() => void vi.advanceTimersByTime(1000))
  expect(inSight()).toEqual(['a'])
})

it('shows the open layer as far as it is when the former has gone', () => {
  const { rerender } = render(<Layers open="a" layers={{ a: true }} />)
  rerender(<Layers open="b" layers={{ b: false }} />)
  expect(inSight()).toEqual(['b'])
})
