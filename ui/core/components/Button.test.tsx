import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useRef } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { Button } from './Button.tsx'
import { Form } from './Form.tsx'

afterEach(cleanup)

type Stage = 'ready' | 'busy' | 'disabled' | 'gone'

function Example({ stage, onSave = () => {} }: { stage: Stage; onSave?: () => void }) {
  const field = useRef<HTMLInputElement>(null)
  return (
    <Form onSubmit={onSave}>
      <input ref={field} aria-label="next" disabled={stage === 'busy'} />
      <input aria-label="elsewhere" />
      {stage !== 'gone' && (
        <Button
          type="submit"
          busy={stage === 'busy'}
          disabled={stage !== 'ready'}
          nextFocus={field}
          onClick={onSave}
        >
          저장
        </Button>
      )}
    </Form>
  )
}

it('stays within reach while busy, but neither acts nor submits', () => {
  const onSave = vi.fn()
  render(<Example stage="busy" onSave={onSave} />)
  const button = screen.getByRole<HTMLButtonElement>('button')
  fireEvent.click(button)
  expect([button.disabled, button.ariaDisabled]).toEqual([false, 'true'])
  expect(onSave).not.toHaveBeenCalled()
})

it.each<[Stage, string, string]>([
  ['disabled', '저장', 'next'],
  ['gone', '저장', 'next'],
  ['ready', '저장', '저장'],
  ['disabled', 'elsewhere', 'elsewhere'],
])('%s after its work, with the focus on %s: it is on %s', async (stage, before, after) => {
  const control = (name: string) => screen.queryByLabelText(name) ?? screen.getByText(name)
  const { rerender } = render(<Example stage="busy" />)
  control(before).focus()
  await act(async () => rerender(<Example stage={stage} />))
  expect(document.activeElement).toBe(control(after))
})

it('hands the focus on also while another window is in front', async () => {
  const { rerender } = render(<Example stage="busy" />)
  const button = screen.getByText('저장')
  button.focus()
  // The window that is left tells its button, which stays the active element.
  fireEvent.blur(button)
  await act(async () => rerender(<Example stage="gone" />))
  expect(document.activeElement).toBe(screen.getByLabelText('next'))
})
