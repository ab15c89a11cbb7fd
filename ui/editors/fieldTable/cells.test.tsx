import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { CellInput } from './cells.tsx'

afterEach(cleanup)

it('keeps the lines of a text when one letter is typed into it', () => {
  const onChange = vi.fn()
  const text = 'Allowed values:\n- first\r\n- second'
  render(<CellInput label="Description" value={text} onChange={onChange} />)
  const field = screen.getByLabelText<HTMLInputElement>('Description')
  fireEvent.change(field, { target: { value: `${field.value}.` } })
  expect(onChange).toHaveBeenCalledWith('Allowed values:\n- first\n- second.')
})
