import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { trackRequest } from '../http/requestActivity.ts'
import { RequestProgressNotice } from './RequestProgressNotice.tsx'

const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const text = () => screen.queryByRole('status')?.textContent

beforeEach(() => {
  vi.useFakeTimers()
  render(<RequestProgressNotice />)
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('shows a request that takes longer than 0.6 s, and changes its wording after 3 s', async () => {
  let finish = () => {}
  const task = () => new Promise<void>((resolve) => (finish = resolve))
  act(() => void trackRequest(task))
  await wait(599)
  expect(text()).toBeUndefined()
  await wait(1)
  expect(text()).toBe('요청을 처리하고 있어요데이터를 불러오고 있습니다.1초')
  await wait(2400)
  expect(text()).toContain('응답이 지연되고 있어요')
  expect(text()).toContain('3초')
  finish()
  await wait(0)
  expect(text()).toBeUndefined()
})

it('shows what a long task says about itself', async () => {
  act(() => void trackRequest(() => new Promise(() => {}), { label: '분석 중', detail: '코드' }))
  await wait(4000)
  expect(text()).toBe('분석 중코드4초')
})
