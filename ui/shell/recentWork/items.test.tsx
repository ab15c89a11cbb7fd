import { beforeEach, describe, expect, it } from 'vitest'
import type { RecentWorkReport } from '../../core/screens/recentWork.ts'
import { forgetDeletedSelection } from '../places/deletedSelection.ts'
import { makeRecentWorkItem, neighbourOf, type RecentWorkItem, withRecentWork } from './items.ts'
import { loadRecentWork, saveRecentWork } from './storage.ts'

const report = (id: number): RecentWorkReport => ({
  menu: 'docs',
  kind: 'document',
  label: `Document ${id}`,
  targetKey: `document:${id}`,
  restore: { documentId: id },
})

const item = (id: number, changes: Partial<RecentWorkItem> = {}): RecentWorkItem => ({
  ...makeRecentWorkItem(report(id), undefined, id),
  ...changes,
})

const labels = (items: readonly RecentWorkItem[]) =>
  items.map(({ targetKey }) => Number(targetKey.split(':')[1]))

describe('recent work', () => {
  beforeEach(() => localStorage.clear())

  it('keeps the five latest, pinned ones first', () => {
    let items: readonly RecentWorkItem[] = [item(1, { pinned: true })]
    for (const id of [2, 3, 4, 5, 6]) items = withRecentWork(items, item(id))
    expect(labels(items)).toEqual([1, 6, 5, 4, 3])
  })

  it('lets no new target push out five pinned ones', () => {
    const pinned = [1, 2, 3, 4, 5].map((id) => item(id, { pinned: true }))
    expect(labels(withRecentWork(pinned, item(9)))).not.toContain(9)
  })

  it('keeps the pin of a target that is shown again', () => {
    const previous = item(1, { pinned: true })
    expect(makeRecentWorkItem(report(1), previous).pinned).toBe(true)
  })

  it.each([
    [1, 2],
    [2, 3],
    [3, 2],
  ])('closing tab %i of three opens %i', (closed, opened) => {
    const items = [item(1), item(2), item(3)]
    expect(neighbourOf(items, item(closed).id)?.id).toBe(item(opened).id)
  })

  it('is kept for each user and workspace, and skips what cannot be read', () => {
    saveRecentWork(4, 1, [item(1)])
    saveRecentWork(4, 2, [item(2)])
    expect(loadRecentWork(4, 1)).toEqual([item(1)])
    expect(loadRecentWork(5, 1)).toEqual([])

    const stored = { ...item(3), workspaceId: 1 }
    const broken = [{ ...stored, menu: 'gone' }, { ...stored, workspaceId: '1' }, 'x', stored]
    localStorage.setItem('quorvane.recent-work.v1:4', JSON.stringify({ 1: broken }))
    expect(labels(loadRecentWork(4, 1))).toEqual([3])
    localStorage.setItem('quorvane.recent-work.v1:4', '{')
    expect(loadRecentWork(4, 1)).toEqual([])
  })

  it('forgets the stored selection of a deleted document, and only that', () => {
    const keyOf = (mode: string) => `lumidrift-docs-view-state:1:${mode}`
    localStorage.setItem(keyOf('documents'), JSON.stringify({ selectedDocumentId: 7 }))
    localStorage.setItem(keyOf('drafts'), JSON.stringify({ selectedDocumentId: 8 }))
    forgetDeletedSelection({ workspaceId: 1, deletedCategoryIds: [], deletedDocumentIds: [7] })
    expect(localStorage.getItem(keyOf('documents'))).toBeNull()
    expect(localStorage.getItem(keyOf('drafts'))).not.toBeNull()
  })
})
