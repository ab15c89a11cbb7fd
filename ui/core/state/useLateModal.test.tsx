/*
 * Checks that a dialog whose script is still on its way opens only for someone who stayed on the
 * screen. The script is a promise that the test resolves by hand, and the activity count shows
 * whether the wait is still announced.
 */
import { act, cleanup, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it } from 'vitest'
import { HiddenScreenContext } from '../dialogs/hiddenScreen.ts'
import { getRequestActivity } from '../http/requestActivity.ts'
import { useLateModal } from './useLateModal.ts'

afterEach(cleanup)

type Load = () => Promise<typeof Versions>
const Versions = () => <p>Versions</p>

function Late({ load, onClose }: { readonly load: Load; readonly onClose: () => void }) {
  const { Component } = useLateModal(load, onClose)
  return Component && <Component />
}

function Screen({ load }: { readonly load: Load }) {
  const [isAskedFor, setAskedFor] = useState(true)
  return isAskedFor && <Late load={load} onClose={() => setAskedFor(false)} />
}

it.each([
  ['opens', 'stays', false, 1],
  ['never opens', 'has left its screen meanwhile', true, 0],
])('%s for whoever %s, and says that it loads for as long', async (_, __, leaves, opened) => {
  let arrive = (_component: typeof Versions) => {}
  const arrival = new Promise<typeof Versions>((resolve) => {
    arrive = resolve
  })
  // One function for the whole case, since its identity is the key of the component cache. A new
  // one for each case keeps the first case's script out of the second.
  const load = () => arrival
  const draw = (isHidden: boolean) => (
    <HiddenScreenContext value={isHidden}>
      <Screen load={load} />
    </HiddenScreenContext>
  )
  const { rerender } = render(draw(false))
  expect(getRequestActivity().activeCount).toBe(1)
  // Hiding the screen closes the dialog at once, before the script arrives, which also ends the
  // announced wait.
  await act(async () => rerender(draw(leaves)))
  expect(getRequestActivity().activeCount).toBe(opened)
  await act(async () => arrive(Versions))
  // Coming back to the screen must not open a dialog that was closed meanwhile.
  await act(async () => rerender(draw(false)))
  expect(screen.queryAllByText('Versions')).toHaveLength(opened)
  expect(getRequestActivity().activeCount).toBe(0)
})
