import { expect, test } from 'vitest'
import type { GitAutomationSummary, GitSyncConnection } from '../../contract/api/git.ts'
import { createGitTeam } from '../testing/gitTeam.ts'
import { openApiText } from '../testing/repositories.ts'

const FILES = {
  'openapi.json': openApiText({ 'GET /orders': '목록' }),
  'docs/환불 api.yaml': 'openapi: 3.0.0\npaths: { /refunds: { get: { summary: 환불 } } }',
  'broken.yaml': 'openapi: [',
  'link.json': { linkTo: 'openapi.json' },
  'src/routes.ts': 'get("/orders")',
}
const AI = { documentSource: 'AI_CODE', sourcePath: 'src', aiProvider: 'codex' }

const NAMES = { repositoryPath: 'acme/shop.git', repositoryUrl: 'acme/shop.git' }
const NOW = '2026-03-02T09:00:00.000Z'

// SQLite writes the connections, unseen by the compiler: whole, typed records hold them to the contract.
test('the summary names repositories and connections without a path of the server', async () => {
  const { anna, git, firstCommit, connect } = await createGitTeam(FILES)
  await connect({ openapiPath: ' ./docs/환불 api.yaml ', categoryName: ' 환불 ' })
  expect((await anna.get(git)).body).toEqual({
    enabled: true,
    githubReady: false,
    bitbucketReady: false,
    canManage: true,
    branchCount: 1,
    repositories: [{ id: 1, provider: 'LOCAL', ...NAMES }],
    connections: [
      {
        id: 1,
        ...NAMES,
        branchName: 'main',
        documentSource: 'OPENAPI',
        openapiPath: 'docs/환불 api.yaml',
        sourcePath: null,
        apiPathPrefix: null,
        aiProvider: null,
        categoryId: 1,
        categoryName: '환불',
        categoryMissing: false,
        automated: true,
        headCommitSha: firstCommit,
        latestJob: {
          id: 1,
          commitSha: firstCommit,
          status: 'DONE',
          message: '내부 문서 반영 완료 · 신규 1 · 수정 0 · 삭제 0',
          createdAt: NOW,
          finishedAt: NOW,
        },
      },
    ],
  } satisfies GitAutomationSummary)
})

test('the summary lists no connection at first, then all in the order of their making', async () => {
  const { anna, git, shop, connect } = await createGitTeam(FILES)
  expect((await anna.get(git)).body).toMatchObject({ branchCount: 0, connections: [] })

  const categoryName = '"주문" \\ {😀}'
  await connect({ categoryName })
  const commitSha = shop.push(FILES, { branch: 'alpha' })
  await connect({ branchName: 'alpha', openapiPath: undefined, apiPathPrefix: '/v1', ...AI })
  const { branchCount, connections } = (await anna.get(git)).body
  expect(branchCount).toBe(2)
  expect(connections).toEqual([
    expect.objectContaining({ branchName: 'main', categoryName }),
    {
      id: 2,
      ...NAMES,
      branchName: 'alpha',
      documentSource: 'AI_CODE',
      openapiPath: null,
      sourcePath: 'src',
      apiPathPrefix: '/v1',
      aiProvider: 'codex',
      categoryId: null,
      categoryName: null,
      categoryMissing: false,
      automated: true,
      headCommitSha: null,
      latestJob: {
        id: 2,
        commitSha,
        status: 'AWAITING_AI',
        message: '커밋 분석 대기',
        createdAt: NOW,
        finishedAt: null,
      },
    } satisfies GitSyncConnection,
  ])
})

test('a mistake in connecting has its code and leaves nothing behind', async () => {
  const { connect, connection } = await createGitTeam(FILES)
  const mistakes: Record<string, object[]> = {
    REPOSITORY_NOT_FOUND: [{ authorizationId: 2 }],
    GIT_BRANCH_UNAVAILABLE: ['next', 'HEAD', 'main@{0}', '--all'].map((branchName) => ({
      branchName,
    })),
    GIT_OPENAPI_FILE_UNAVAILABLE: [
      'docs',
      'link.json',
      '/openapi.json',
      'docs/../openapi.json',
    ].map((openapiPath) => ({ openapiPath })),
    GIT_OPENAPI_INVALID: [{ openapiPath: 'broken.yaml' }],
    GIT_SOURCE_FOLDER_UNAVAILABLE: ['docs', 'sr', '..', '/'].map((sourcePath) => ({
      ...AI,
      sourcePath,
    })),
    NAME_REQUIRED: [{ categoryName: ' ' }],
    CATEGORY_NOT_FOUND: [{ targetCategoryId: 7 }],
    VALIDATION_FAILED: [{ categoryName: null }],
    GIT_API_PATH_INVALID: ['/', 'api', '/a//b', '/a/../b', '/a?b', `/${'a'.repeat(500)}`].map(
      (apiPathPrefix) => ({ ...AI, apiPathPrefix }),
    ),
  }
  for (const [code, bodies] of Object.entries(mistakes)) {
    for (const body of bodies)
      expect((await connect(body)).body.code, JSON.stringify(body)).toBe(code)
  }
  expect(await connection()).toBeUndefined()
})

test('a branch and a category have one connection each', async () => {
  const { shop, connect } = await createGitTeam(FILES)
  shop.push(FILES, { branch: 'next' })
  await connect()
  expect((await connect()).body.code).toBe('ALREADY_CONNECTED')
  expect((await connect({ branchName: 'next', targetCategoryId: 1 })).body.code).toBe(
    'CATEGORY_TAKEN',
  )
  expect((await connect({ branchName: 'next' })).status).toBe(204)
})

test('a connection that lost its category is set up again under its id', async () => {
  const { anna, team, git, connect, connection, titles } = await createGitTeam(FILES)
  await connect()
  expect((await anna.get(`${team}/categories/1/impact`)).body.gitConnectionCount).toBe(1)
  await anna.delete(`${team}/categories/1`)
  expect(await connection()).toMatchObject({ categoryMissing: true, categoryName: null })
  expect((await anna.post(`${git}/connections/1/sync`)).body.code).toBe('CATEGORY_DELETED')

  await connect({ categoryName: '다시' })
  expect(await connection()).toMatchObject({ id: 1, categoryMissing: false, categoryName: '다시' })
  expect(await titles()).toEqual(['목록 v1'])
  expect((await anna.delete(team)).status).toBeLessThan(300)
})

test('revoking stops one workspace alone, and another file deletes nothing of the first', async () => {
  const { server, anna, git, connect, connection, titles } = await createGitTeam(FILES)
  const other = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}/git-automation`
  await connect()
  const body = { authorizationId: 1, branchName: 'main', categoryName: '주문', ...AI }
  await anna.post(`${other}/connections`, body)

  await anna.delete(`${git}/repositories/1`)
  expect((await anna.get(git)).body).toMatchObject({
    repositories: [{ id: 1 }],
    connections: [{ automated: false }],
  })
  expect((await anna.post(`${git}/connections/1/sync`)).body.code).toBe('NOT_AUTOMATED')
  expect((await anna.get(other)).body.connections).toMatchObject([
    { automated: true, latestJob: { status: 'AWAITING_AI' } },
  ])

  await connect({ targetCategoryId: 1, openapiPath: 'docs/환불 api.yaml' })
  expect(await connection()).toMatchObject({ id: 1, automated: true })
  expect(await titles()).toEqual(['목록 v1', '환불 v1'])
})

test('the permission for Git decides, not the role', async () => {
  const { server, anna, team, git, workspaceId, connect } = await createGitTeam(FILES)
  const vera = await server.person('vera')
  await server.database.write(
    (writer) => writer.run`
      INSERT INTO members (workspace_id, user_id, role, joined_at)
      VALUES (${workspaceId}, ${vera.id}, 'VIEWER', '')`,
  )
  await connect()
  const rename = () => vera.patch(`${git}/connections/1/category`, { name: ' 결제 ' })
  expect((await vera.get(git)).body.canManage).toBe(false)
  expect((await rename()).body.message).toBe('Git 연동 권한이 없습니다.')

  const roles = [{ role: 'VIEWER', ai: true, git: true }]
  await anna.put(`${team}/integration-permissions`, { roles, members: [] })
  expect((await vera.get(git)).body.canManage).toBe(true)
  expect((await rename()).body).toEqual({ id: 1, name: '결제' })
  expect((await vera.get(`${team}/categories/1/versions`)).body).toMatchObject([
    { name: '결제' },
    { name: '주문' },
  ])
})
