import { cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, it } from 'vitest'
import { LeftScreenContext, useAskedFirst, useUnsaved, wouldDrop } from './unsavedWork.ts'

afterEach(cleanup)

const holdsWindow = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
const stepsAsked = () => (['screen', 'workspace', 'session'] as const).filter(wouldDrop)

const Left = ({ children }: { readonly children: ReactNode }) => (
  <LeftScreenContext value>{children}</LeftScreenContext>
)

it.each([
  ['screen', ['screen', 'workspace', 'session'], []],
  ['workspace', ['workspace', 'session'], ['workspace', 'session']],
  ['session', ['session'], ['session']],
] as const)(
  'asks before each step that ends what goes with the %s',
  (step, asked, askedOnceLeft) => {
    const { rerender } = renderHook((isUnsaved) => useUnsaved(isUnsaved, step), {
      initialProps: true,
    })
    expect([stepsAsked(), holdsWindow()]).toEqual([asked, true])
    rerender(false)
    expect([stepsAsked(), holdsWindow()]).toEqual([[], false])

    renderHook(() => useUnsaved(true, step), { wrapper: Left })
    expect([stepsAsked(), holdsWindow()]).toEqual([askedOnceLeft, askedOnceLeft.length > 0])
  },
)

it('lets the window close over work that may end with it', () => {
  renderHook(() => useAskedFirst(true, 'workspace'))
  expect([stepsAsked(), holdsWindow()]).toEqual([['workspace', 'session'], false])
})
