import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { TextField } from './TextField.tsx'

afterEach(cleanup)

it('connects the control with its label and with the hint or the error', () => {
  const field = (error: string | null) => (
    <TextField label="이름" hint="표시할 이름" error={error} value="" onChange={() => {}} />
  )
  const describe = () => {
    const input = screen.getByLabelText('이름')
    const note = document.getElementById(input.getAttribute('aria-describedby') ?? '')
    return [input.getAttribute('aria-invalid'), note?.textContent]
  }
  const { rerender } = render(field(null))
  expect(describe()).toEqual([null, '표시할 이름'])
  rerender(field('이름을 입력해 주세요.'))
  expect(describe()).toEqual(['true', '이름을 입력해 주세요.'])
})
