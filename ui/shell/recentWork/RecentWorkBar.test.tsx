import { cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { CONTENT_ID } from '../frame/focusRegion.ts'
import { makeRecentWorkItem } from './items.ts'
import { RecentWorkBar } from './RecentWorkBar.tsx'

afterEach(cleanup)

const tabs = [1, 2, 3, 4, 5, 6, 7].map((id) => ({
  ...makeRecentWorkItem(
    { menu: 'docs', kind: 'document', label: `Document ${id}`, targetKey: `document:${id}` },
    undefined,
    id,
  ),
  isAvailable: true,
}))

function bar(count: number, openTab = vi.fn()) {
  const places = { shown: null, openTab, closeTab: vi.fn(), togglePin: vi.fn() }
  return (
    <>
      <RecentWorkBar places={{ ...places, tabs: tabs.slice(0, count) }} />
      <main id={CONTENT_ID} />
    </>
  )
}

it('keeps five tabs in line, and the others behind one button', () => {
  const openTab = vi.fn()
  render(bar(7, openTab))
  expect(within(screen.getByRole('navigation')).getAllByRole('listitem')).toHaveLength(5)
  const more = screen.getByRole('button', { name: '최근 작업 2개 더보기' })
  fireEvent.click(more)
  fireEvent.click(screen.getByText('Document 7'))
  expect(openTab).toHaveBeenCalledExactlyOnceWith(tabs[6])
  expect(screen.queryByText('Document 7')).toBeNull()
})

it('hands the focus on when the last tab behind the button is closed', () => {
  const { rerender } = render(bar(6))
  fireEvent.click(screen.getByRole('button', { name: '최근 작업 1개 더보기' }))
  screen.getByRole('button', { name: /Document 6 최근 작업에서 닫기/ }).focus()
  rerender(bar(5))
  expect(document.activeElement?.id).toBe(CONTENT_ID)
})
