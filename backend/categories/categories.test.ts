import { beforeEach, expect, test, vi } from 'vitest'
import type { GuideTrailEntry } from '../../contract/api/categories.ts'
import { fullCategory } from '../testing/fullContents.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'

let server: TestServer
let anna: Awaited<ReturnType<TestServer['person']>>
let worker: typeof anna
let path: string

beforeEach(async () => {
  server = createTestServer()
  anna = await server.person('anna')
  worker = await server.person('worker')
  const workspaceId = await server.team({ [anna.id]: 'ADMIN', [worker.id]: 'WORKER' })
  path = `/api/workspaces/${workspaceId}/categories`
  return () => server.close()
})

const add = async (name: string, parentId: number | null = null): Promise<number> =>
  (await anna.post(path, { name, parentId })).body.id

async function tree() {
  const { body } = await anna.get(path)
  const below = (parentId: number | null): string =>
    body
      .filter((row: { parentId: number | null }) => row.parentId === parentId)
      .map((row: { id: number; name: string; sortOrder: number }, index: number) => {
        expect(row.sortOrder).toBe(index)
        return `${row.name}(${below(row.id)})`
      })
      .join('')
  return below(null)
}

test('a category moves with everything below it, but never into itself', async () => {
  const [a, b] = [await add('a'), await add('b')]
  const inner = await add('x', a)
  await add('c')
  const move = (id: number, parentId: number | null, targetIndex: number) =>
    anna.put(`${path}/${id}/move`, { parentId, targetIndex })
  expect((await move(a, inner, 0)).body.code).toBe('CATEGORY_CYCLE')
  expect((await move(a, a, 0)).body.code).toBe('CATEGORY_CYCLE')
  await move(a, b, 0)
  expect(await tree()).toBe('b(a(x()))c()')
  await move(a, null, 99)
  expect(await tree()).toBe('b()c()a(x())')

  const { body } = await anna.delete(`${path}/${a}`)
  expect(body).toEqual({ deletedCategoryIds: [a, inner], deletedDocumentIds: [] })
  expect(await tree()).toBe('b()c()')
})

test('one press of save is one version', async () => {
  const id = await add('결제')
  const numbers = async () =>
    (await anna.get(`${path}/${id}/versions`)).body.map(
      (version: { versionNumber: number }) => version.versionNumber,
    )
  await anna.put(`${path}/${id}`, { name: '결제와 환불' })
  const headers = [{ keyName: 'X-Shop' }]
  await anna.put(`${path}/${id}/settings`, { baseUrl: 'https://pay.example/', headers })
  await anna.put(`${path}/${id}/guide`, { guideContent: '<p>안내</p>' })
  expect(await numbers()).toEqual([2, 1])
  server.wait(11_000)
  await anna.put(`${path}/${id}`, { name: '환불' })
  expect(await numbers()).toEqual([3, 2, 1])

  const [, second, first] = (await anna.get(`${path}/${id}/versions`)).body
  expect((await anna.get(`${path}/${id}/versions/${second.id}`)).body).toMatchObject({
    name: '결제와 환불',
    baseUrl: 'https://pay.example',
    headers,
    guideContent: '<p>안내</p>',
  })
  const restore = (version: { id: number }, query = '') =>
    anna.post(`${path}/${id}/versions/${version.id}/restore${query}`)
  expect((await restore(first, '?expectedLatestVersionNumber=2')).body.code).toBe(
    'CATEGORY_VERSION_CONFLICT',
  )
  expect((await restore(first)).body).toMatchObject({ name: '결제', baseUrl: null })
  expect(await numbers()).toEqual([4, 3, 2, 1])
})

test('nothing that a category says is lost by a draft, a version or a restored one', async () => {
  const id = await add('주문')
  const { body: draft } = await anna.post(`/api/categories/${id}/drafts/start`)
  await anna.put(`/api/category-drafts/${draft.id}`, fullCategory)
  expect((await anna.get(`/api/category-drafts/${draft.id}`)).body).toMatchObject(fullCategory)
  await anna.post(`/api/category-drafts/${draft.id}/request-review`, { comment: '새 안내' })
  await anna.post(`/api/category-drafts/${draft.id}/merge`)
  expect((await anna.get(`${path}/${id}`)).body).toMatchObject(fullCategory)

  const [{ id: full }, { id: first }] = (await anna.get(`${path}/${id}/versions`)).body
  expect((await anna.get(`${path}/${id}/versions/${full}`)).body).toMatchObject(fullCategory)
  await anna.post(`${path}/${id}/versions/${first}/restore`)
  const restored = await anna.post(`${path}/${id}/versions/${full}/restore`)
  expect(restored.body).toMatchObject(fullCategory)
})

test('restoring brings the place among the siblings back', async () => {
  const [a, b] = [await add('a'), await add('b'), await add('c')]
  const restoreFirst = async (id: number) => {
    const { id: first } = (await anna.get(`${path}/${id}/versions`)).body.at(-1)
    await anna.post(`${path}/${id}/versions/${first}/restore`)
  }
  await anna.put(`${path}/${a}/move`, { parentId: null, targetIndex: 2 })
  await anna.put(`${path}/${a}`, { name: 'a2' })
  expect(await tree()).toBe('b()c()a2()')
  await restoreFirst(a)
  expect(await tree()).toBe('a()b()c()')

  await anna.put(`${path}/${b}/move`, { parentId: a, targetIndex: 0 })
  await restoreFirst(b)
  expect(await tree()).toBe('a()b()c()')
})

test('restoring brings the parent back, unless that is gone or lies below', async () => {
  const [old, other] = [await add('전'), await add('후')]
  const id = await add('x', old)
  const [first] = (await anna.get(`${path}/${id}/versions`)).body
  const move = (moved: number, parentId: number | null) =>
    anna.put(`${path}/${moved}/move`, { parentId, targetIndex: 0 })
  const restored = async () =>
    (await anna.post(`${path}/${id}/versions/${first.id}/restore`)).body.parentId
  await move(id, other)
  expect(await restored()).toBe(old)
  await move(id, other)
  await move(old, id)
  expect(await restored()).toBe(other)
  await anna.delete(`${path}/${old}`)
  await anna.put(`${path}/${id}`, { name: 'y' })
  expect(await restored()).toBe(other)
})

test('a deletion takes nothing that came after the question', async () => {
  const outer = await add('바깥')
  const documents = path.replace('categories', 'documents')
  const addDocument = async () =>
    (await anna.post(documents, { document: { title: '문서', categoryId: outer } })).body.id
  const documentId = await addDocument()
  const document = `/api/documents/${documentId}`
  const [version] = (await anna.get(`${document}/versions`)).body
  const category = `${path}/${outer}`
  const confirm = async (target: string) => {
    const { state } = (await anna.get(`${target}/impact`)).body
    return () => anna.delete(`${target}?expectedState=${state}`)
  }
  const additions = [
    [category, () => add('안', outer)],
    [category, addDocument],
    [category, () => worker.post(`${document}/drafts/start`)],
    [document, () => anna.post(`${document}/drafts/start`)],
    [document, () => anna.post(`${document}/versions/${version.id}/publish`)],
  ] as const
  for (const [target, come] of additions) {
    const remove = await confirm(target)
    await come()
    expect((await remove()).body.code).toBe('DELETION_CHANGED')
  }

  // Another text is no other thing.
  const removals = [await confirm(document), await confirm(category)]
  const change = { title: '다른 제목', categoryId: outer, expectedLatestVersionNumber: 1 }
  expect((await anna.put(document, { document: change })).status).toBe(200)
  expect((await removals[0]?.())?.status).toBe(204)
  expect((await removals[1]?.())?.body.code).toBe('DELETION_CHANGED')
  expect((await (await confirm(category))()).status).toBe(200)
})

test('a deleted subtree is named whole, and takes its documents with it', async () => {
  const outer = await add('바깥')
  const inner = await add('안', outer)
  const { body: document } = await anna.post(path.replace('categories', 'documents'), {
    document: { title: '문서', categoryId: inner },
  })
  expect((await anna.get(`${path}/${outer}/impact`)).body).toEqual({
    categoryId: outer,
    categoryName: '바깥',
    descendantCategoryCount: 1,
    documentCount: 1,
    publishedDocumentCount: 0,
    directShareCount: 0,
    publicLinkCount: 0,
    gitConnectionCount: 0,
    openDraftCount: 0,
    state: expect.any(String),
  })
  const sent = vi.spyOn(server.services.hub, 'send')
  await anna.delete(`${path}/${outer}`)
  await expect
    .poll(() => sent.mock.calls)
    .toEqual([
      [
        [anna.id, worker.id],
        'team-workflow-updated',
        expect.objectContaining({
          deletedCategoryIds: [outer, inner],
          deletedDocumentIds: [document.id],
        }),
      ],
    ])
  expect((await anna.get(`/api/documents/${document.id}`)).status).toBe(404)
})

test('only administrators write directly, and everybody is told the way through a draft', async () => {
  const id = await add('결제')
  const refused = await worker.put(`${path}/${id}`, { name: 'x' })
  expect(refused).toMatchObject({ status: 403, body: { code: 'TEAM_CATEGORY_NEEDS_REVIEW' } })
  expect((await worker.get(`${path}/${id}`)).body.canEdit).toBe(false)
  expect((await anna.post(path, { name: ' ' })).body.code).toBe('NAME_REQUIRED')
  expect((await anna.post(path, { name: 'x'.repeat(121) })).body.code).toBe('NAME_TOO_LONG')
})

test('an answer carries 20 MiB of guides, the nearest first and its own in any case', async () => {
  const outer = await add('a')
  const middle = await add('b', outer)
  const ids = [outer, middle, await add('c', middle)]
  const trailWith = async (...mebibytes: readonly number[]) => {
    await server.change(({ database }) => {
      for (const [index, size] of mebibytes.entries()) {
        database.run`
          UPDATE categories SET guide_content = ${'x'.repeat(size * 1024 * 1024)}
          WHERE id = ${ids[index] ?? 0}`
      }
    })
    const { guideTrail } = (await anna.get(`${path}/${ids[2]}`)).body
    return guideTrail.map((entry: GuideTrailEntry) => [
      entry.categoryPath.join('/'),
      entry.guideContent.length / 1024 / 1024,
    ])
  }
  expect(await trailWith(1, 10, 10)).toEqual([
    ['a', 0],
    ['a/b', 10],
    ['a/b/c', 10],
  ])
  expect(await trailWith(1, 1, 21)).toEqual([
    ['a', 0],
    ['a/b', 0],
    ['a/b/c', 21],
  ])
})

test('a clock that is set back overwrites no version', async () => {
  const category = `${path}/${await add('a')}`
  await anna.put(category, { name: 'b' })
  server.setClockBack(60 * 60_000)
  await anna.put(category, { name: 'c' })
  const { body } = await anna.get(`${category}/versions`)
  expect(body.map(({ name }: { name: string }) => name)).toEqual(['c', 'b', 'a'])
})

/** Past all rules, as an old database may hold them. Answers the ids from the top. */
function addLevels(count: number) {
  return server.change(({ database }) => {
    const ids: number[] = []
    while (ids.length < count) {
      ids.push(database.insert`
        INSERT INTO categories (workspace_id, parent_id, name, sort_order)
        VALUES ((SELECT id FROM workspaces), ${ids.at(-1) ?? null}, 'level', 0)`)
    }
    return ids
  })
}

test('nothing is created, moved or restored below the hundredth level', async () => {
  const [level98, level99] = (await addLevels(99)).slice(-2)
  const last = await add('last', level99)
  expect((await anna.post(path, { name: 'deeper', parentId: last })).body.message).toBe(
    '카테고리는 100단계까지만 만들 수 있습니다.',
  )
  const move = async (parentId: number | undefined) =>
    (await anna.put(`${path}/${last}/move`, { parentId, targetIndex: 0 })).body
  await move(level98)
  await add('child', last)
  expect((await move(level99)).code).toBe('CATEGORY_TOO_DEEP')
  const first = (await anna.get(`${path}/${last}/versions`)).body.at(-1)
  const restored = await anna.post(`${path}/${last}/versions/${first.id}/restore`)
  expect(restored.body.parentId).toBe(level98)
})

test('a deeper tree from earlier times can be deleted, alone or with its workspace', async () => {
  const [top] = await addLevels(1100)
  expect((await anna.delete(`${path}/${top}`)).body.deletedCategoryIds).toHaveLength(1100)
  await addLevels(1100)
  expect((await anna.delete(path.replace('/categories', ''))).status).toBe(204)
})

test('an answer carries 1 MiB of inherited headers, the nearest first', async () => {
  const outer = await add('a')
  const middle = await add('b', outer)
  const inner = await add('c', middle)
  const inheritedWith = async (mebibytes: number) => {
    const valueExample = 'x'.repeat(mebibytes * 1024 * 1024)
    await server.change(({ database }) => {
      for (const id of [outer, middle, inner]) {
        const headers = [{ keyName: `X-${id}`, valueExample, description: '', sortOrder: 0 }]
        database.run`UPDATE categories SET headers = ${JSON.stringify(headers)} WHERE id = ${id}`
      }
    })
    const { effectiveHeaders } = (await anna.get(`${path}/${inner}`)).body
    return effectiveHeaders.map(({ keyName }: { keyName: string }) => keyName)
  }
  expect(await inheritedWith(0.3)).toEqual([outer, middle, inner].map((id) => `X-${id}`))
  expect(await inheritedWith(0.4)).toEqual([middle, inner].map((id) => `X-${id}`))
})
