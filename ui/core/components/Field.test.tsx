import { act, cleanup, render, screen } from '@testing-library/react'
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

it('puts the action of the label behind the control', () => {
  const { container } = render(
    <TextField
      label="비밀번호"
      labelAction={<button type="button">재설정</button>}
      value=""
      readOnly
    />,
  )
  const order = [...container.querySelectorAll('input, button')].map(({ tagName }) => tagName)
  expect(order).toEqual(['INPUT', 'BUTTON'])
})

it('selects a prefilled text at the first focus only', () => {
  render(<TextField label="이름" value="주문 생성" onChange={() => {}} />)
  const input = screen.getByLabelText<HTMLInputElement>('이름')
  const selectionAtFocus = () => {
    input.setSelectionRange(2, 2)
    act(() => input.focus())
    act(() => input.blur())
    return [input.selectionStart, input.selectionEnd]
  }
  expect(selectionAtFocus()).toEqual([0, 5])
  expect(selectionAtFocus()).toEqual([2, 2])
})
