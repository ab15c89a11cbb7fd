import { cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { failed, muted } from '../message.ts'
import { useMessageAbout } from './useMessageAbout.ts'

afterEach(cleanup)

it('shows a success until its state is over, for good, and a failure until the next message', () => {
  const saved = muted('saved')
  const refused = failed('refused')
  const initialProps = { message: muted(''), about: 'v1' }
  const { result, rerender } = renderHook((props) => useMessageAbout(props.message, props.about), {
    initialProps,
  })
  const shown = (message: typeof saved, about: string) => {
    rerender({ message, about })
    return result.current.text
  }
  expect([shown(saved, 'v2'), shown(saved, 'v2')]).toEqual(['saved', 'saved'])
  expect([shown(saved, 'v3'), shown(saved, 'v2')]).toEqual(['', ''])
  expect([shown(refused, 'v2'), shown(refused, 'v3')]).toEqual(['refused', 'refused'])
  expect(shown(muted('saved'), 'v3')).toBe('saved')
})
