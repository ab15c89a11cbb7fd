import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it } from 'vitest'
import { SAMPLE_CATEGORIES } from '../sheet/samplePublished.ts'
import { PublishedCategoryBranch } from './PublishedCategoryBranch.tsx'
import type { PublishedTreeView } from './publishedTreeView.ts'

afterEach(cleanup)

function Branches({ found }: { readonly found?: PublishedTreeView['openMap'] }) {
  const [openMap, setOpenMap] = useState<PublishedTreeView['openMap']>({})
  const [selectedCategoryKey, onSelectCategory] = useState<string | null>(null)
  const [selectedDocumentId, selectDocument] = useState<number | null>(null)
  const view: PublishedTreeView = {
    openMap: found ?? openMap,
    selectedCategoryKey,
    selectedDocumentId,
    onSelectCategory,
    onToggle: (key) => setOpenMap({ ...openMap, [key]: !openMap[key] }),
    onSelectDocument: ({ id }) => selectDocument(id),
  }
  return SAMPLE_CATEGORIES.map((item) => (
    <PublishedCategoryBranch key={item.key} item={item} view={view} />
  ))
}

const row = (name: string | RegExp) => screen.getByRole('button', { name, hidden: true })
const current = () => screen.getByRole('button', { current: 'page', hidden: true })

it('opens a branch by its name, never closes it so, and passes the mark of an update down', () => {
  render(<Branches />)
  expect(row('Orders').title).toBe('Orders · 카테고리 선택 · 업데이트된 문서 있음')
  fireEvent.click(row('Orders'))
  fireEvent.click(row('Orders'))
  expect(current().title).toBe('Orders · 카테고리 선택')

  fireEvent.click(row('Legacy'))
  fireEvent.click(row(/, 업데이트된 문서$/))
  expect([...document.querySelectorAll('.app-dot')].map((dot) => dot.parentElement)).toEqual([
    current(),
  ])
})

it('selects an empty branch, which is neither open nor closed', () => {
  render(<Branches />)
  fireEvent.click(row('Payments'))
  expect(current().title).toBe('Payments · 카테고리 선택 및 펼치기')
  expect(current().previousElementSibling?.hasAttribute('aria-expanded')).toBe(false)
})

it('moves after a press, and opens and closes at once for a search', () => {
  const regions = () =>
    [...document.querySelectorAll<HTMLElement>('.docs-tree-collapse')].map((r) => r.dataset.open)
  const { rerender } = render(<Branches />)
  rerender(<Branches found={{ Orders: true, Legacy: true }} />)
  expect(regions()).toEqual(['true', 'true'])
  rerender(<Branches />)
  expect(regions()).toEqual([])
  fireEvent.click(row('Orders'))
  expect(regions()).toEqual(['false'])
})
