import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getCurrentDecision, resolveDecision } from '../dialogs/decisionQueue.ts'
import { CopyButton } from './CopyButton.tsx'

const writeText = vi.fn()
const button = () => screen.getByRole('button')
const press = () => act(async () => void fireEvent.click(button()))

beforeEach(() => {
  vi.useFakeTimers()
  Object.defineProperty(navigator, 'clipboard', { value: { writeText }, configurable: true })
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  Reflect.deleteProperty(navigator, 'clipboard')
})

it('copies the text as it is and says so for 1.6 s', async () => {
  writeText.mockResolvedValue(undefined)
  render(<CopyButton value=" a " />)
  await press()
  expect(writeText).toHaveBeenCalledWith(' a ')
  expect(button().textContent).toBe('복사됨')
  act(() => vi.advanceTimersByTime(1000))
  await press()
  act(() => vi.advanceTimersByTime(600))
  expect(button().textContent).toBe('복사')
})

it('does not claim a copy that failed, and copies no blanks', async () => {
  writeText.mockRejectedValue(new Error('denied'))
  const { rerender } = render(<CopyButton value="a" />)
  await press()
  expect(button().textContent).toBe('복사')
  rerender(<CopyButton value="  " />)
  expect(button()).toHaveProperty('disabled', true)
})

it('shows the text where the page can copy in no way', async () => {
  Reflect.deleteProperty(navigator, 'clipboard')
  document.execCommand = () => false
  render(<CopyButton value="a" />)
  await press()
  const shown = getCurrentDecision()
  expect(shown).toMatchObject({ kind: 'prompt', readOnly: true, defaultValue: 'a' })
  resolveDecision(shown?.id ?? 0, null)
})
