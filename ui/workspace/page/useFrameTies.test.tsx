import { cleanup, fireEvent, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { DocsSidebarMode } from '../../core/screens/recentWork.ts'
import { removeDraft, requestReview } from '../operations/drafts.ts'
import { answerQuestion, aPage, aRecord } from '../testing/aPage.ts'
import { type Page, setMemo } from './page.ts'
import { NOTHING } from './pageState.ts'
import { show } from './show.ts'
import { useFrameTies } from './useFrameTies.ts'

afterEach(cleanup)

function tie(page: Page, mode: DocsSidebarMode): (mode: DocsSidebarMode) => void {
  const frame = {
    isDeleted: false,
    onRequestSidebarModeChange: vi.fn(),
    onUnsavedChange: vi.fn(),
  }
  const { rerender } = renderHook(
    (sidebarMode) => useFrameTies(page, page.read().open, false, { ...frame, sidebarMode }),
    { initialProps: mode },
  )
  return rerender
}

function switchMode(page: Page, from: DocsSidebarMode, to: DocsSidebarMode): void {
  tie(page, from)(to)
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

it('holds the window for a typed memo until it is sent, and not for one that was sent before', async () => {
  const { page, backend } = await aPage(null, 'TEAM')
  const draft = (more: object) =>
    aRecord('document-draft', 'stored', { changedSections: ['BASIC'], ...more })
  backend.answers['GET /api/drafts/1'] = draft({ reviewComment: 'sent before' })
  await show(page, { kind: 'document-draft', id: 1 })
  const draw = tie(page, 'drafts')
  const mayUnload = () => {
    draw('drafts')
    return fireEvent(window, new Event('beforeunload', { cancelable: true }))
  }
  expect(mayUnload()).toBe(true)
  setMemo(page, 'document-draft', '')
  expect(mayUnload()).toBe(true)
  setMemo(page, 'document-draft', 'please look ')
  expect(mayUnload()).toBe(false)
  backend.answers['POST /api/drafts/1/request-review'] = draft({
    status: 'REVIEW_REQUESTED',
    reviewComment: 'please look',
  })
  expect(await requestReview(page, 'please look ')).toBeNull()
  expect(mayUnload()).toBe(true)
})

it('lets the window go with a memo for a version that needs none', async () => {
  const { page } = await aPage('document', 'PERSONAL')
  setMemo(page, 'document', 'nothing was changed')
  tie(page, 'documents')
  expect(fireEvent(window, new Event('beforeunload', { cancelable: true }))).toBe(true)
})
