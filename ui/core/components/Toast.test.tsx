import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Bell } from 'lucide-react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Toast } from './Toast.tsx'

const onDismiss = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  onDismiss.mockClear()
  render(
    <Toast
      icon={Bell}
      eyebrow="지금"
      title="제목"
      actionText="확인"
      openLabel="open"
      closeLabel="close"
      onOpen={() => {}}
      onDismiss={onDismiss}
    />,
  )
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('goes after ten seconds without pointer and focus', () => {
  const toast = screen.getByRole('alert')
  vi.advanceTimersByTime(9000)
  fireEvent.pointerEnter(toast)
  vi.advanceTimersByTime(60_000)
  fireEvent.pointerLeave(toast)
  vi.advanceTimersByTime(9999)
  expect(onDismiss).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(onDismiss).toHaveBeenCalledOnce()
})

it('waits while the focus moves between its own buttons', () => {
  const [open, close] = [screen.getByLabelText('open'), screen.getByLabelText('close')]
  fireEvent.focus(open)
  vi.advanceTimersByTime(9000)
  fireEvent.blur(open, { relatedTarget: close })
  vi.advanceTimersByTime(9000)
  expect(onDismiss).not.toHaveBeenCalled()
  fireEvent.blur(close, { relatedTarget: null })
  vi.advanceTimersByTime(10_000)
  expect(onDismiss).toHaveBeenCalledOnce()
})
