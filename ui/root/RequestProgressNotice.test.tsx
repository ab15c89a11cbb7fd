import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { deleteDocument } from '../core/api/documents.ts'
import { trackRequest } from '../core/http/requestActivity.ts'
import { RequestProgressNotice } from './RequestProgressNotice.tsx'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('speaks up after 0.6 s, counts the seconds and changes its words after 3 s', async () => {
  render(<RequestProgressNotice />)
  let finish = () => {}
  const answer = new Promise<void>((resolve) => {
    finish = resolve
  })
  const tracked = trackRequest(() => answer)
  const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
  await wait(500)
  expect(screen.queryByRole('status')).toBeNull()
  await wait(200)
  expect(screen.getByRole('status').textContent).toBe(
    '요청을 처리하고 있어요데이터를 불러오고 있습니다.1초',
  )
  await wait(2600)
  expect(screen.getByRole('status').textContent).toMatch(/^응답이 지연되고 있어요.*3초$/)
  finish()
  await act(() => tracked)
  expect(screen.queryByRole('status')).toBeNull()
})

it('speaks of work while something is changed, and not of what nobody asked for', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  render(<RequestProgressNotice />)
  void trackRequest(() => new Promise(() => {}), 'own')
  await act(() => vi.advanceTimersByTimeAsync(700))
  expect(screen.queryByRole('status')).toBeNull()
  void deleteDocument(1, {})
  await act(() => vi.advanceTimersByTimeAsync(700))
  expect(screen.getByRole('status').textContent).toContain('요청한 작업을 처리하고 있습니다.')
  vi.unstubAllGlobals()
})
