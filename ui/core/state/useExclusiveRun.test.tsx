/*
 * Checks that one action runs at a time and that whatever ends its right to run aborts its signal.
 * `start` mounts the hook for owner 1, and `begin` starts an action whose signal and end the test
 * holds. The tests then interrupt, replace or fail actions and compare the signals with `running`.
 */
import { act, cleanup, renderHook } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, expect, it } from 'vitest'
import { type ExclusiveRun, useExclusiveRun } from './useExclusiveRun.ts'

afterEach(cleanup)

/**
 * Strict mode runs the effects, their cleanup and the effects again on mounting, so the hook must
 * take its owner back after a cleanup.
 */
const start = () =>
  renderHook((owner: number) => useExclusiveRun<string>(owner), {
    initialProps: 1,
    wrapper: StrictMode,
  })
type Started = ReturnType<typeof start>

/** Begins an action that lasts until the test ends it. */
function begin({ run }: ExclusiveRun<string>, action: string) {
  // The placeholders are replaced before `act` returns, as `run` calls the task without waiting
  // first.
  const task = { signal: new AbortController().signal, end: () => {} }
  act(() => {
    void run(action, (signal) => new Promise<void>((end) => Object.assign(task, { signal, end })))
  })
  return task
}

it.each([
  ['a cancel', ({ result }: Started) => act(() => result.current.cancel())],
  ['another owner', ({ rerender }: Started) => rerender(2)],
  ['the end of the component', ({ unmount }: Started) => unmount()],
])('is aborted by %s', (_, interrupt) => {
  const hook = start()
  const task = begin(hook.result.current, 'scan')
  expect(task.signal.aborted).toBe(false)
  interrupt(hook)
  expect(task.signal.aborted).toBe(true)
})

it('gives way to a newer action, which the end of the older one leaves running', async () => {
  const { result } = start()
  const older = begin(result.current, 'scan')
  const newer = begin(result.current, 'apply')
  // The older run finds that it is no longer the latest, so it leaves `running` alone.
  await act(async () => older.end())
  expect([older.signal.aborted, newer.signal.aborted]).toEqual([true, false])
  expect(result.current.running).toBe('apply')
  await act(async () => newer.end())
  expect(result.current.running).toBeNull()
})

it("lets no action of an earlier owner disturb the present one's", () => {
  const { result, rerender } = start()
  const earlier = result.current
  rerender(2)
  const present = begin(result.current, 'scan')
  // This `run` still belongs to owner 1: its task gets a signal aborted from the start, and the
  // scan is not touched.
  const late = begin(earlier, 'apply')
  expect([present.signal.aborted, late.signal.aborted]).toEqual([false, true])
  expect(result.current.running).toBe('scan')
})

it('hands a failure to the caller and is free again', async () => {
  const { result } = start()
  const fail = () => Promise.reject(new Error('refused'))
  await act(() => expect(result.current.run('apply', fail)).rejects.toThrow('refused'))
  expect(result.current.running).toBeNull()
})
