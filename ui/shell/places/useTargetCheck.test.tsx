import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import {
  WORKSPACE_RESOURCES_DELETED_EVENT,
  type WorkspaceResourcesDeleted,
} from '../../core/events/workspaceEvents.ts'
import type { RecentWorkKind, RecentWorkRestore } from '../../core/screens/recentWork.ts'
import { stubBackend } from '../../core/testing/stubBackend.ts'
import type { RecentWorkItem } from '../recentWork/items.ts'
import { useTargetCheck } from './useTargetCheck.ts'

function aTab(kind: RecentWorkKind, targetKey: string, restore: RecentWorkRestore): RecentWorkItem {
  const id = `docs:${kind}:${targetKey}`
  const menu = 'docs'
  return {
    id,
    menu,
    kind,
    label: id,
    targetKey,
    restore,
    pinned: false,
    lastOpenedAt: 0,
  }
}

it('finds what is gone, and reads no text of what is still there', async () => {
  const backend = stubBackend({
    'GET /api/documents/1/impact': {},
    'GET /api/workspaces/1/categories/3/impact': {},
    'GET /api/workspaces/1/drafts': [{ id: 5 }],
    // Approved, not deleted.
    'GET /api/drafts/6': { status: 'MERGED' },
    'GET /api/workspaces/1/category-drafts': [{ id: 8 }],
  })
  const tabs = [
    aTab('document', '1', { documentId: 1 }),
    aTab('document', '2', { documentId: 2 }),
    aTab('category', '3', { categoryId: 3 }),
    aTab('category', '4', { categoryId: 4 }),
    aTab('document-draft', '5', { documentDraftId: 5 }),
    aTab('document-draft', '6', { documentDraftId: 6 }),
    aTab('document-draft', '7', { documentDraftId: 7 }),
    aTab('category-draft', '8', { categoryDraftId: 8 }),
    aTab('category-draft', '9', { categoryDraftId: 9 }),
  ]
  const onDeleted = vi.fn()
  const listener = ({ detail }: CustomEvent<WorkspaceResourcesDeleted>) => onDeleted(detail)
  window.addEventListener(WORKSPACE_RESOURCES_DELETED_EVENT, listener, { once: true })
  const onDraftsGone = vi.fn()
  renderHook(() => useTargetCheck(1, tabs, onDraftsGone))
  await waitFor(() => expect(onDraftsGone).toHaveBeenCalled())

  expect(onDeleted).toHaveBeenCalledWith({
    workspaceId: 1,
    deletedCategoryIds: [4],
    deletedDocumentIds: [2],
  })
  expect(onDraftsGone).toHaveBeenCalledWith(
    ['docs:document-draft:7', 'docs:category-draft:9'],
    true,
  )

  const texts = backend.calls.filter((call) => /(?:documents|categories|drafts)\/\d+$/.test(call))
  expect(texts.sort()).toEqual([
    'GET /api/category-drafts/9',
    'GET /api/drafts/6',
    'GET /api/drafts/7',
  ])

  onDraftsGone.mockClear()
  window.dispatchEvent(new Event('focus'))
  await waitFor(() => expect(onDraftsGone.mock.lastCall?.[1]).toBe(false))
  expect([6, 7].map((id) => backend.countOf(`GET /api/drafts/${id}`))).toEqual([1, 2])
})
