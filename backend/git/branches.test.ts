import { expect, test } from 'vitest'
import type { GitSyncConnection } from '../../contract/api/git.ts'
import { createGitTeam } from '../testing/gitTeam.ts'
import { openApiText } from '../testing/repositories.ts'

const file = (operations: Record<string, string>, path = 'openapi.json') => ({
  [path]: openApiText(operations),
})

async function connected(operations: Record<string, string>) {
  const team = await createGitTeam(file(operations))
  const { anna, git, documents } = team
  await team.connect()
  return {
    ...team,
    connections: async (): Promise<GitSyncConnection[]> => (await anna.get(git)).body.connections,
    addCategory: async (name: string, parentId: number | null): Promise<number> =>
      (await anna.post(`${team.team}/categories`, { name, parentId })).body.id,
    async move(documentId: number, categoryId: number) {
      const { latestVersionNumber } = (await anna.get(`/api/documents/${documentId}`)).body
      await anna.put(`/api/documents/${documentId}/move`, {
        categoryId,
        targetIndex: 0,
        expectedLatestVersionNumber: latestVersionNumber,
      })
    },
    /** By id: "1 목록 v1 in 1". */
    state: async () =>
      (await documents())
        .toSorted((one, other) => one.id - other.id)
        .map((one) => `${one.id} ${one.title} v${one.latestVersionNumber} in ${one.categoryId}`),
  }
}

test('branches on nested categories change only their own documents, wherever these lie', async () => {
  const { shop, connect, push, addCategory, move, state } = await connected({ 'GET /orders': 'A' })
  const next = await addCategory('다음', 1)
  const below = await addCategory('아래', next)
  const elsewhere = await addCategory('다른 곳', null)
  shop.push(file({ 'GET /orders': 'B' }), { branch: 'next' })
  await connect({ branchName: 'next', targetCategoryId: next })
  await push(file({ 'GET /orders': 'A2' }))
  expect(await state()).toEqual([`1 A2 v2 in 1`, `2 B v1 in ${next}`])

  await move(1, below)
  await move(2, elsewhere)
  await push(file({ 'GET /orders': 'A3' }))
  await push(file({ 'GET /orders': 'B2' }), { branch: 'next' })
  expect(await state()).toEqual([`1 A3 v4 in ${below}`, `2 B2 v3 in ${elsewhere}`])
})

test('a document that a branch found is known again after a move, and never deleted', async () => {
  const { anna, team, push, addCategory, move, state } = await connected({ 'GET /a': 'A' })
  const elsewhere = await addCategory('다른 곳', null)
  const document = { title: '손으로', endpoint: '/b', categoryId: 1 }
  await anna.post(`${team}/documents`, { document })
  await push(file({ 'GET /a': 'A', 'GET /b': 'B' }))
  await move(2, elsewhere)
  await push(file({ 'GET /a': 'A', 'GET /b': 'B2' }))
  const found = `2 B2 v4 in ${elsewhere}`
  expect(await state()).toEqual(['1 A v1 in 1', found])
  await push(file({ 'GET /a': 'A' }))
  expect(await state()).toEqual(['1 A v1 in 1', found])
})

test('a connection whose file has moved goes on with its documents', async () => {
  const { connect, connection, push, state } = await connected({ 'GET /a': 'A', 'GET /b': 'B' })
  const moved = file({ 'GET /a': 'A2', 'GET /c': 'C' }, 'docs/api.json')
  const job = await push({ 'openapi.json': null, ...moved })
  expect(job?.status).toBe('FAILED')

  const target = { openapiPath: 'docs/api.json', targetCategoryId: 1 }
  expect((await connect(target)).status).toBe(204)
  expect(await connection()).toMatchObject({ id: 1, latestJob: { status: 'DONE' } })
  expect(await state()).toEqual(['1 A2 v2 in 1', '2 B v1 in 1', '3 C v1 in 1'])
  expect((await connect(target)).body.code).toBe('ALREADY_CONNECTED')

  // What the new file itself had goes with it, unlike what only the old one had.
  await push(file({ 'GET /a': 'A2' }, 'docs/api.json'))
  expect(await state()).toEqual(['1 A2 v2 in 1', '2 B v1 in 1'])
})

test.each([
  ['OPENAPI', 'NO_CHANGE'],
  ['AI_CODE', 'AWAITING_AI'],
])(
  'a branch of %s that is gone fails once, and makes a job when it is back: %s',
  async (documentSource, status) => {
    const { server, shop, connect, connections } = await connected({ 'GET /a': 'A' })
    const source = { documentSource, sourcePath: 'src', aiProvider: 'codex' }
    const commit = shop.push({ ...file({}), 'src/a.ts': 'a' }, { branch: 'next' })
    await connect({ branchName: 'next', categoryName: '다음', ...source })
    const latest = async () => (await connections())[1]?.latestJob

    shop.git(['update-ref', '-d', 'refs/heads/next'])
    await server.git.look()
    const lost = await latest()
    expect(lost).toMatchObject({
      status: 'FAILED',
      message: expect.stringContaining('선택한 브랜치를 찾지 못했습니다.'),
    })
    await server.git.look()
    expect(await latest()).toEqual(lost)

    shop.git(['update-ref', 'refs/heads/next', commit])
    await server.git.look()
    await server.git.work()
    expect(await latest()).toMatchObject({ commitSha: commit, status })
  },
)
