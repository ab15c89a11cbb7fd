import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { ScreenLayer } from './ScreenLayer.tsx'

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

let isBroken = true

const stage = (isActive: boolean) => ({ isActive, isInSight: isActive, hold: null })

function Fragile() {
  if (isBroken) throw new Error('broken')
  return <p>mended</p>
}

it('a fault in one screen leaves the text in another, and it can be tried again', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const showing = (active: 'notes' | 'fragile') => (
    <>
      <ScreenLayer {...stage(active === 'notes')}>
        <input aria-label="note" />
      </ScreenLayer>
      <ScreenLayer {...stage(active === 'fragile')}>
        {active === 'fragile' && <Fragile />}
      </ScreenLayer>
    </>
  )
  const { rerender } = render(showing('notes'))
  fireEvent.change(screen.getByLabelText('note'), { target: { value: 'half a sentence' } })

  rerender(showing('fragile'))
  fireEvent.click(screen.getByText('다시 시도'))
  expect(screen.getByRole('alert').textContent).toContain('이 화면을 표시하지 못했습니다.')
  isBroken = false
  fireEvent.click(screen.getByText('다시 시도'))
  expect(document.activeElement).toBe(screen.getByText('mended').parentElement)

  rerender(showing('notes'))
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'half a sentence')
})
