/*
 * Checks that useLayoutPreference falls back to its default on unusable storage and that hooks
 * with the same key stay equal.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { useLayoutPreference } from './useLayoutPreference.ts'

afterEach(() => localStorage.clear())

const KEY = 'quorvane-test-folded'
/**
 * Declared once outside the hook, because a new function on each render would make its effect
 * subscribe again.
 */
const parse = (value: unknown) => value === true
const useFolded = (key = KEY) => useLayoutPreference(key, false, parse)

it.each([
  [null, false],
  ['true', true],
  ['"yes"', false],
  ['{broken', false],
])('reads the stored text %j as %j', (stored, expected) => {
  if (stored) localStorage.setItem(KEY, stored)
  expect(renderHook(() => useFolded()).result.current[0]).toBe(expected)
})

it('keeps every user of a key equal, also after another window cleared the storage', () => {
  const one = renderHook(() => useFolded()).result
  const two = renderHook(() => useFolded()).result
  const other = renderHook(() => useFolded('quorvane-test-other')).result
  act(() => one.current[1](true))
  expect([one, two, other].map(({ current }) => current[0])).toEqual([true, true, false])
  expect(localStorage.getItem(KEY)).toBe('true')

  localStorage.clear()
  // A window gets no storage event for its own clear, so the case sends one; a null key means that
  // everything was cleared.
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key: null })))
  expect([one, two].map(({ current }) => current[0])).toEqual([false, false])
})
