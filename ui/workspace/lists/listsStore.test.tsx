import { expect, it } from 'vitest'
import { heldAnswer, refusal } from '../../core/testing/stubBackend.ts'
import { aCategoryDetail, aDocumentDetail } from '../../model/testing/details.ts'
import { aPage } from '../testing/aPage.ts'
import { buildListIndexes } from './listIndexes.ts'
import type { ListsStore } from './listsStore.ts'

const DOCUMENTS = 'GET /api/workspaces/1/documents'
const idsOf = (lists: ListsStore) => lists.read().documents.map(({ id }) => id)
const documents = (...ids: number[]) => ids.map((id) => aDocumentDetail(id))

it('repeats a load that began before a change, and never shows its older rows', async () => {
  const { page, backend } = await aPage(null)
  const older = heldAnswer<unknown>()
  backend.answers[DOCUMENTS] = older.answer
  const reloads = [page.lists.reload(), page.lists.reload(), page.lists.reload()]
  await expect.poll(() => backend.countOf(DOCUMENTS)).toBe(2)
  page.lists.change((rows) => ({ documents: [...rows.documents, ...documents(3)] }))

  const seen: number[][] = []
  page.lists.subscribe(() => seen.push(idsOf(page.lists)))
  backend.answers[DOCUMENTS] = documents(1, 2, 3, 4)
  older.give(documents(1, 2))
  await Promise.all(reloads)
  expect(seen).toEqual([[1, 2, 3, 4]])
  expect(backend.countOf(DOCUMENTS)).toBe(3)
})

it('does not stand still while news arrive faster than answers', async () => {
  const { page, backend } = await aPage(null)
  const [first, second] = [heldAnswer<unknown>(), heldAnswer<unknown>()]
  backend.answers[DOCUMENTS] = first.answer
  const reloads = [page.lists.reload()]
  await expect.poll(() => backend.countOf(DOCUMENTS)).toBe(2)
  backend.answers[DOCUMENTS] = second.answer
  reloads.push(page.lists.reload())
  first.give(documents(3))
  // Whoever waits for it, such as a move, is not held up by the news.
  await reloads[0]
  expect(idsOf(page.lists)).toEqual([3])

  second.give(documents(4))
  await reloads[1]
  expect(idsOf(page.lists)).toEqual([4])
})

it('keeps the identity of what an answer does not change, and rows that are being created', async () => {
  const { page, backend } = await aPage(null)
  page.lists.change((rows) => ({ documents: [...rows.documents, ...documents(-1)] }))
  const before = page.lists.read()
  await page.lists.reload()
  expect(page.lists.read().roots).toBe(before.roots)

  for (const change of [{ title: 'new' }, { title: 'new', headers: ['in a list'] }]) {
    const shown = page.lists.read().documents
    backend.answers[DOCUMENTS] = [shown[0], { ...aDocumentDetail(2), ...change }]
    await page.lists.reload()
    const kept = page.lists.read().documents.map((row, index) => row === shown[index])
    expect(kept).toEqual([true, false, true])
  }
})

it('stays under a failure, and is emptied only by a refusal', async () => {
  const { page, backend } = await aPage(null)
  for (const [answer, status, failure, ids] of [
    [refusal(500, 'Out of order'), 'ready', 'Out of order', [1, 2]],
    [refusal(403, 'No member'), 'failed', 'No member', []],
    [documents(3), 'ready', '', [3]],
  ] as const) {
    backend.answers[DOCUMENTS] = answer
    await page.lists.reload()
    expect([page.lists.read(), idsOf(page.lists)]).toMatchObject([{ status, failure }, ids])
  }
})

it('takes back what was deleted, with its drafts, only from a load that began afterwards', async () => {
  const { page, backend } = await aPage(null, 'TEAM')
  const before = page.lists.read()
  const older = heldAnswer<unknown>()
  backend.answers[DOCUMENTS] = older.answer
  const reload = page.lists.reload()
  await expect.poll(() => backend.countOf(DOCUMENTS)).toBe(2)
  page.lists.forget({ workspaceId: 1, deletedCategoryIds: [1], deletedDocumentIds: [1] })
  const left = { categories: [], documents: [{ id: 2 }], drafts: [], categoryDrafts: [] }
  expect(page.lists.read()).toMatchObject(left)
  older.give(before.documents)
  await reload
  expect(page.lists.read()).toMatchObject(left)
  // The late answer to a save.
  page.lists.change((rows) => ({ documents: [...rows.documents, ...documents(1)] }))
  expect(page.lists.read()).toMatchObject(left)

  // A backup was restored.
  await page.lists.reload()
  expect(page.lists.read()).toEqual(before)
})

it('counts a branch with all that lies under it', () => {
  const { branches, documentsNeedingPublish } = buildListIndexes(
    [aCategoryDetail(1), aCategoryDetail(2, { parentId: 1 }), aCategoryDetail(3, { parentId: 1 })],
    [
      aDocumentDetail(1, { categoryId: 1, latestVersionNumber: null }),
      aDocumentDetail(2, { categoryId: 2, latestVersionNumber: 2, publishedVersionNumber: 1 }),
      aDocumentDetail(3, { categoryId: 3, publishedVersionNumber: 1 }),
    ],
  )
  expect(Object.fromEntries(branches)).toEqual({
    1: { documentCount: 3, needsPublish: true },
    2: { documentCount: 1, needsPublish: true },
    3: { documentCount: 1, needsPublish: false },
  })
  expect(documentsNeedingPublish).toMatchObject([{ id: 2 }])
})
