import { cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { makeRecentWorkItem } from './items.ts'
import { RecentWorkBar } from './RecentWorkBar.tsx'

afterEach(cleanup)

it('keeps five tabs in line, and the others behind one button', () => {
  const tabs = [1, 2, 3, 4, 5, 6, 7].map((id) => ({
    ...makeRecentWorkItem(
      { menu: 'docs', kind: 'document', label: `Document ${id}`, targetKey: `document:${id}` },
      undefined,
      id,
    ),
    isAvailable: true,
  }))
  const openTab = vi.fn()
  const places = { tabs, shown: null, openTab, closeTab: vi.fn(), togglePin: vi.fn() }
  render(<RecentWorkBar places={places} />)
  expect(within(screen.getByRole('navigation')).getAllByRole('listitem')).toHaveLength(5)
  const more = screen.getByRole('button', { name: '최근 작업 2개 더보기' })
  fireEvent.click(more)
  fireEvent.click(screen.getByText('Document 7'))
  expect(openTab).toHaveBeenCalledExactlyOnceWith(tabs[6])
  expect(screen.queryByText('Document 7')).toBeNull()
})
