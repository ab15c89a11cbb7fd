import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { DragHandle } from './cells.tsx'
import { useRowDrag } from './rowDrag.ts'

afterEach(cleanup)

function Rows({ onMove }: { readonly onMove: () => void }) {
  const { frame } = useRowDrag({ accepts: ({ targetId }) => targetId !== 'c', onMove })
  return (
    <section {...frame}>
      {['a', 'b', 'c'].map((id) => (
        <div key={id} data-row-id={id}>
          <DragHandle label={`Move ${id}`} title="" />
          <input aria-label={id} />
        </div>
      ))}
    </section>
  )
}

/** The browser drops nothing where its last answer was no, and that may be one for another place. */
it.each([
  ['b', 1],
  ['c', 0],
])('a row is never refused, and let go over %s it moves %i times', (id, moves) => {
  const onMove = vi.fn()
  render(<Rows onMove={onMove} />)
  const dataTransfer = { setData() {} }
  fireEvent.dragStart(screen.getByLabelText('Move a'), { dataTransfer })
  const wasRefused = fireEvent.dragEnter(screen.getByLabelText(id), { dataTransfer })
  expect(wasRefused).toBe(false)
  fireEvent.drop(screen.getByLabelText(id), { dataTransfer })
  expect(onMove).toHaveBeenCalledTimes(moves)
})
