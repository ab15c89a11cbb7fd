/*
 * Checks what `useLoaded` shows while loads succeed, fail, overtake each other or are repeated.
 * `start` mounts the hook with key "a" and records each load in the order of the calls, so that a
 * test can settle them by index and in another order. Signs of the backend stand in for the
 * moments at which a failed load may be tried again.
 */
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, it } from 'vitest'
import { HiddenScreenContext } from '../dialogs/hiddenScreen.ts'
import { tellBackendSign } from '../events/backendSigns.ts'
import { ApiError } from '../http/apiError.ts'
import { useLoaded } from './useLoaded.ts'

afterEach(cleanup)

interface Load {
  readonly signal: AbortSignal
  readonly give: (value: string) => void
  readonly fail: (failure: unknown) => void
}

function start(options?: { isEmptiedByAnyFailure: boolean }) {
  const loads: Load[] = []
  const load = (signal: AbortSignal) =>
    new Promise<string>((give, fail) => loads.push({ signal, give, fail }))
  // The wrapper reads this variable when it draws, so a change shows only after the rerender in
  // `setHidden`.
  let isHidden = false
  const wrapper = ({ children }: { readonly children: ReactNode }) => (
    <HiddenScreenContext value={isHidden}>{children}</HiddenScreenContext>
  )
  const hook = renderHook((key: string) => useLoaded(key, load, '', options), {
    initialProps: 'a',
    wrapper,
  })
  const give = (index: number, value: string) => act(async () => loads[index]?.give(value))
  const fail = (index: number, status: number) =>
    act(async () => loads[index]?.fail(new ApiError('failed', status, '/api')))
  const setHidden = (value: boolean) => {
    isHidden = value
    // The key stays "a", so a load that follows comes from the second try and not from a new key.
    hook.rerender('a')
  }
  return { ...hook, loads, give, fail, setHidden }
}

// A refusal (401, 403, 404, 410) takes the shown value away; no answer (0) or a server error keeps
// it, unless the option empties on any failure.
it.each([
  { status: 0, isEmptiedByAnyFailure: false, left: 'shown' },
  { status: 500, isEmptiedByAnyFailure: false, left: 'shown' },
  { status: 401, isEmptiedByAnyFailure: false, left: '' },
  { status: 403, isEmptiedByAnyFailure: false, left: '' },
  { status: 404, isEmptiedByAnyFailure: false, left: '' },
  { status: 410, isEmptiedByAnyFailure: false, left: '' },
  { status: 500, isEmptiedByAnyFailure: true, left: '' },
])('leaves "$left" after a reload failed with $status', async ({ status, left, ...options }) => {
  const { result, loads, give } = start(options)
  await give(0, 'shown')
  act(() => result.current.reload())
  expect(result.current).toMatchObject({ value: 'shown', isLoading: true })
  const failure = new ApiError('failed', status, '/api')
  await act(async () => loads[1]?.fail(failure))
  expect(result.current).toMatchObject({ value: left, isLoaded: left !== '', failure })

  // After a failure the hook still loads on request, and the success clears the failure.
  act(() => result.current.reload())
  await give(2, 'again')
  expect(result.current).toMatchObject({ value: 'again', isLoading: false, failure: null })
})

it('shows nothing of another key, whenever and however it arrives', async () => {
  const { result, rerender, loads, give } = start()
  await give(0, 'of a')
  const ofA = result.current
  act(() => ofA.reload())
  rerender('b')
  // Load 0 had ended before the key changed, so nothing aborts it; load 1 was under way and is
  // aborted; load 2 belongs to "b".
  expect(loads.map(({ signal }) => signal.aborted)).toEqual([false, true, false])
  await give(1, 'late')
  // This `replace` was made for key "a" and does nothing once "b" is present.
  act(() => ofA.replace('later still'))
  expect(result.current).toMatchObject({ value: '', isLoaded: false, isLoading: true })
  await act(async () => loads[2]?.fail(new Error('offline')))
  expect(result.current).toMatchObject({ value: '', isLoaded: false, isLoading: false })
})

it('lets no load undo a change that it cannot know of', async () => {
  const { result, give } = start()
  await give(0, 'one')
  act(() => result.current.reload())
  // The change aborts load 1, which began before it, and starts load 2. The late "one" is
  // therefore dropped, and only the answer of load 2 replaces the changed text.
  act(() => result.current.change((value) => `${value} two`))
  await give(1, 'one')
  expect(result.current.value).toBe('one two')
  await give(2, 'one two three')
  expect(result.current.value).toBe('one two three')
})

it('repeats a load that got no answer when the backend is there again, and shows no sign of it', async () => {
  const { result, loads, give, fail } = start()
  await fail(0, 0)
  const { failure } = result.current
  act(tellBackendSign)
  // The second sign comes while the repeat is under way and starts no further load.
  act(tellBackendSign)
  expect(loads).toHaveLength(2)
  // The repeat is quiet: the old failure stays and no loading is shown until the answer comes.
  expect(result.current).toMatchObject({ isLoading: false, failure })
  await give(1, 'shown')
  expect(result.current).toMatchObject({ value: 'shown', failure: null })

  act(() => result.current.reload())
  // A 404 is an answer, so a sign does not repeat the load.
  await fail(2, 404)
  act(tellBackendSign)
  expect(loads).toHaveLength(3)
})

it('asks ever less often for what goes on failing', async () => {
  const { loads, fail } = start()
  await fail(0, 503)
  for (let sign = 1; sign <= 20; sign++) {
    act(tellBackendSign)
    // After a sign that started no load this fails a settled promise again, which has no effect.
    await fail(loads.length - 1, 503)
  }
  // The first load and five repeats for twenty signs.
  expect(loads).toHaveLength(6)
})

it('repeats a failed load of a hidden screen only when that is shown', async () => {
  const { loads, fail, setHidden } = start()
  await fail(0, 503)
  setHidden(true)
  act(tellBackendSign)
  expect(loads).toHaveLength(1)
  setHidden(false)
  // The sign that came while the screen was hidden is not lost: showing the screen starts the load
  // without another one.
  expect(loads).toHaveLength(2)
})
