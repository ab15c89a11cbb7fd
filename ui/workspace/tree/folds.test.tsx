import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, it } from 'vitest'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import { aCategoryDetail } from '../../model/testing/details.ts'
import { createListsStore, type ListsStore } from '../lists/listsStore.ts'
import { useShownFolds, useStoredFolds } from './folds.ts'

afterEach(cleanup)

function openPage(lists: ListsStore) {
  let isHidden = false
  const wrapper = ({ children }: { children: ReactNode }) => (
    <HiddenScreenContext value={isHidden}>{children}</HiddenScreenContext>
  )
  const { result, rerender } = renderHook(() => useShownFolds(useStoredFolds(lists), ''), {
    wrapper,
  })
  const show = (isShown: boolean) => {
    isHidden = !isShown
    rerender()
  }
  return { result, show }
}

it('a new page begins with the folds of the one that was shown, and goes on alone', () => {
  const lists = createListsStore({ id: 1, scope: 'TEAM' })
  const [orders, items] = [aCategoryDetail(1), aCategoryDetail(2)]
  const first = openPage(lists)
  act(() => first.result.current.press(1, true))
  first.show(false)
  const second = openPage(lists)
  expect(second.result.current.isOpen(orders)).toBe(true)

  act(() => second.result.current.press(2, true))
  second.show(false)
  first.show(true)
  expect(first.result.current.isOpen(items)).toBe(false)
  expect(openPage(lists).result.current.isOpen(items)).toBe(false)
  const otherTeam = createListsStore({ id: 2, scope: 'TEAM' })
  expect(openPage(otherTeam).result.current.isOpen(orders)).toBe(false)
})
