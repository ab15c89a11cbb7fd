import { cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { DocsSidebarMode } from '../../core/screens/recentWork.ts'
import { removeDraft } from '../operations/drafts.ts'
import { answerQuestion, aPage } from '../testing/aPage.ts'
import type { Page } from './page.ts'
import { NOTHING } from './pageState.ts'
import { useFrameTies } from './useFrameTies.ts'

afterEach(cleanup)

function switchMode(page: Page, from: DocsSidebarMode, to: DocsSidebarMode): void {
  const frame = {
    isDeleted: false,
    onRequestSidebarModeChange: vi.fn(),
    onUnsavedChange: vi.fn(),
  }
  const { rerender } = renderHook(
    (sidebarMode) => useFrameTies(page, page.read().open, false, { ...frame, sidebarMode }),
    { initialProps: from },
  )
  rerender(to)
}

it.each([
  ['document', 'documents', 'drafts', 'nothing'],
  ['category-draft', 'drafts', 'documents', 'nothing'],
  ['document-draft', 'documents', 'drafts', 'document-draft'],
  ['document', 'drafts', 'documents', 'document'],
] as const)('leaves of a %s, from the %s to the %s: %s', async (kind, from, to, left) => {
  const { page } = await aPage(kind, 'TEAM')
  switchMode(page, from, to)
  expect(page.read().open).toMatchObject(left === 'nothing' ? NOTHING : { kind: left })
})

it('shows the category of a deleted draft on the way back to the documents', async () => {
  const { page, backend } = await aPage('category-draft', 'TEAM')
  backend.answers['DELETE /api/category-drafts/1'] = undefined
  await Promise.all([removeDraft(page, 'delete'), answerQuestion(true)])
  switchMode(page, 'drafts', 'documents')
  await waitFor(() =>
    expect(page.read().open).toMatchObject({ kind: 'category', record: { id: 1 } }),
  )
})
