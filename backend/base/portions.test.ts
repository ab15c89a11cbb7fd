import { setImmediate as nextTurn } from 'node:timers/promises'
import { beforeEach, expect, test, vi } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'
import { addSharedDocuments } from '../testing/sharedDocuments.ts'

let server: TestServer
let anna: Awaited<ReturnType<TestServer['person']>>
let paul: typeof anna
let workspaceId: number
let everything: ReturnType<typeof addSharedDocuments>

beforeEach(async () => {
  server = createTestServer()
  anna = await server.person('anna')
  paul = await server.person('paul')
  workspaceId = await server.team({ [anna.id]: 'ADMIN' })
  const partnerId = await server.team({ [paul.id]: 'ADMIN' })
  everything = await server.change((change) =>
    addSharedDocuments(change, workspaceId, partnerId, 10),
  )
  // So slow that each document is a portion of its own.
  let time = 0
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => (time += 100))
  return () => {
    clock.mockRestore()
    return server.close()
  }
})

const post = (end: string) =>
  anna.post(`/api/workspaces/${workspaceId}/shared-documents/${end}`, everything)
const published = () =>
  server.database.reader.count`SELECT count(*) FROM documents WHERE published_version_number = 2`
const revoked = () => 10 - server.database.reader.count`SELECT count(*) FROM direct_shares`

/** Anna becomes a reader as soon as something is done; answers how much that was. */
async function demoteAfterBeginning(countDone: () => number) {
  while (countDone() === 0) await nextTurn()
  return server.database.write((database) => {
    database.run`UPDATE members SET role = 'VIEWER' WHERE user_id = ${anna.id}`
    return countDone()
  })
}

test.each([
  [
    'publish-latest',
    { publishedCount: 10 },
    ['published-documents-updated', 'team-workflow-updated', 'share-management-updated'],
  ],
  ['shares/revoke', { removedCount: 10 }, ['share-management-updated']],
])('team and receivers hear of all portions of %s once', async (end, answer, names) => {
  const events = vi.spyOn(server.services.hub, 'send')
  const inboxes = vi.spyOn(server.services.hub, 'sendNotifications')
  expect((await post(end)).body).toMatchObject(answer)
  expect(events.mock.calls).toEqual(names.map((name) => [[anna.id], name, { workspaceId }]))
  expect(inboxes.mock.calls).toEqual([[new Set([paul.id])]])
})

test('publishing ends where the right is lost, and says how far it came', async () => {
  const events = vi.spyOn(server.services.hub, 'send')
  const [{ body }, done] = await Promise.all([
    post('publish-latest'),
    demoteAfterBeginning(published),
  ])
  expect(done).toBeLessThan(10)
  expect(published()).toBe(done)
  expect(body).toMatchObject({
    publishedCount: done,
    skippedCount: 10 - done,
    items: everything.sourceDocumentIds.map((sourceDocumentId, index) => ({
      sourceDocumentId,
      status: index < done ? 'PUBLISHED' : 'SKIPPED',
    })),
  })
  expect(events).toHaveBeenCalledTimes(3)
})

test('taking back is refused where the right is lost; what was done until then is told', async () => {
  const events = vi.spyOn(server.services.hub, 'send')
  const [{ body }, done] = await Promise.all([post('shares/revoke'), demoteAfterBeginning(revoked)])
  expect(done).toBeLessThan(10)
  expect([body.code, revoked()]).toEqual(['ADMIN_ONLY', done])
  expect(events).toHaveBeenCalledTimes(1)
})
