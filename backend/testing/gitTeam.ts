import { onTestFinished } from 'vitest'
import type { DocumentSummary } from '../../contract/api/documents.ts'
import type { GitSyncConnection } from '../../contract/api/git.ts'
import { createRepositories, type Files } from './repositories.ts'
import { createTestServer } from './server.ts'

/** For one test: Anna and Ben administer a team, and the server lists a repository with these files. */
export async function createGitTeam(files: Files) {
  const repositories = createRepositories()
  const shop = repositories.add('acme/shop.git')
  const firstCommit = shop.push(files, { message: '첫 커밋\n\nMore' })
  const server = createTestServer({ outside: { gitRepositories: repositories.folder } })
  onTestFinished(async () => {
    await server.close()
    repositories.remove()
  })
  await server.git.look()
  const [anna, ben] = [await server.person('anna'), await server.person('ben')]
  const workspaceId = await server.team({ [anna.id]: 'ADMIN', [ben.id]: 'ADMIN' })
  const team = `/api/workspaces/${workspaceId}`
  const git = `${team}/git-automation`
  const connection = async (): Promise<GitSyncConnection> =>
    (await anna.get(git)).body.connections[0]
  const documents = async (): Promise<DocumentSummary[]> =>
    (await anna.get(`${team}/documents`)).body

  return {
    server,
    repositories,
    shop,
    firstCommit,
    anna,
    ben,
    workspaceId,
    team,
    git,
    connection,
    documents,
    /** Each with its latest version: "주문 목록 v2". */
    titles: async () =>
      (await documents()).map((one) => `${one.title} v${one.latestVersionNumber}`),
    /** By default `openapi.json` of `main` with a new category. Answers when the first job has ended. */
    async connect(changes: object = {}) {
      const answer = await anna.post(`${git}/connections`, {
        authorizationId: 1,
        branchName: 'main',
        openapiPath: 'openapi.json',
        ...('targetCategoryId' in changes ? {} : { categoryName: '주문' }),
        ...changes,
      })
      await server.git.work()
      return answer
    },
    /** Answers the first connection's latest job when the server has done all that it does by itself. */
    async push(...push: Parameters<typeof shop.push>) {
      shop.push(...push)
      await server.git.look()
      await server.git.work()
      return (await connection())?.latestJob
    },
    /** Ben saves another description. */
    async edit(documentId: number | undefined) {
      const path = `/api/documents/${documentId}`
      const { body } = await ben.get(path)
      const expectedLatestVersionNumber = body.latestVersionNumber
      await ben.put(path, { document: { ...body, description: '벤', expectedLatestVersionNumber } })
    },
    /** Ben begins a draft with these changes and leaves it open. Answers its path. */
    async draft(documentId: number | undefined, changes: object) {
      const { body } = await ben.post(`/api/documents/${documentId}/drafts/start`)
      const path = `/api/drafts/${body.id}`
      await ben.put(path, { ...body, ...changes })
      return path
    },
  }
}
