import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addExamples } from '../testing/examples.ts'
import { listen } from '../testing/listen.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'
import { notify, withdrawNotifications } from './rules.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let anna: Person
let workspaceId: number
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearTimeout', 'clearInterval'] })
  server = createTestServer()
  anna = await server.person('anna')
  workspaceId = await server.team({ [anna.id]: 'ADMIN' })
})
afterEach(async () => {
  await server.close()
  vi.useRealTimers()
})

const later = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)

test('equal events keep a distance of 300 ms; the last one tells what the held-back ones said', async () => {
  const { events } = await listen(server, anna.cookie)
  const remove = (id: number) =>
    server.change(({ send }) =>
      send.toTeam('team-workflow-updated', {
        workspaceId,
        deletedCategoryIds: [],
        deletedDocumentIds: [id],
      }),
    )
  await remove(1)
  await remove(2)
  await remove(3)
  await later(299)
  expect(events.map(([name]) => name)).toEqual([
    'heartbeat',
    'notifications',
    'team-workflow-updated',
  ])
  await later(1)
  expect(events.slice(3)).toEqual([
    ['team-workflow-updated', { workspaceId, deletedCategoryIds: [], deletedDocumentIds: [2, 3] }],
  ])
  await later(25_000)
  expect(events.slice(4)).toEqual([['heartbeat', {}]])
})

test('a 51st stream of one user ends the oldest', async () => {
  const streams = []
  for (let count = 0; count < 51; count++) streams.push(await listen(server, anna.cookie))
  await streams[0]?.ended
  await server.change(({ send }) => send.toTeam('share-management-updated', { workspaceId }))
  await later(0)
  const heard = streams.map(({ events }) => events.at(-1)?.[0])
  expect(heard).toEqual(['notifications', ...Array(50).fill('share-management-updated')])
})

test('an event leaves only when its change is stored, and only to its audience', async () => {
  const ben = await server.person('ben')
  const [annasWindow, bensWindow] = [
    await listen(server, anna.cookie),
    await listen(server, ben.cookie),
  ]
  const failing = server.change(({ send }) => {
    send.toTeam('review-updated', { workspaceId })
    throw new Error('no')
  })
  await expect(failing).rejects.toThrow('no')
  await server.change(({ send }) => send.toTeam('share-management-updated', { workspaceId }))
  await later(0)
  expect(annasWindow.events.slice(2)).toEqual([['share-management-updated', { workspaceId }]])
  expect(bensWindow.events).toHaveLength(2)
})

test('the stream ends with its session', async () => {
  const { ended } = await listen(server, anna.cookie)
  await anna.post('/api/auth/logout')
  await ended
})

test('newer news about the same thing take the place of older ones, unread again', async () => {
  const { events } = await listen(server, anna.cookie)
  const { documentId } = await server.change((change) => addExamples(change, workspaceId, anna.id))
  const tell = (versionNumber: number) =>
    server.change((change) =>
      notify(change, [anna.id], {
        subject: 'published:1',
        type: 'PUBLISHED_DOCUMENT_UPDATED',
        title: '결제 승인',
        message: '최신 배포가 올라왔습니다. 받은 문서함에서 바로 확인할 수 있습니다.',
        targetWorkspaceId: null,
        sourceDocumentId: documentId,
        publishedDocumentId: 1,
        versionNumber,
        publishedAt: change.now,
      }),
    )
  await tell(1)
  const feed = async () => (await anna.get('/api/notifications')).body
  const { notifications, unreadCount } = await feed()
  expect([notifications.length, unreadCount]).toEqual([1, 1])
  const read = { notificationIds: [notifications[0].id, 999] }
  expect((await anna.post('/api/notifications/read', read)).body).toEqual({
    updatedCount: 1,
    unreadCount: 0,
  })
  expect((await feed()).notifications).toEqual([])

  await tell(2)
  expect((await feed()).notifications).toMatchObject([
    { id: notifications[0].id, versionNumber: 2 },
  ])
  await later(300)
  expect(events.at(-1)).toMatchObject(['notifications', { unreadCount: 1 }])
  await server.change((change) => withdrawNotifications(change, ['published:1']))
  expect((await feed()).unreadCount).toBe(0)
})

test('an inbox that can’t be read when its event is due is logged, and the others are served', async () => {
  const ben = await server.person('ben')
  const [, { events }] = [await listen(server, anna.cookie), await listen(server, ben.cookie)]
  const tell = () => server.change(({ send }) => send.notifications([anna.id, ben.id]))
  await tell()
  await tell()
  vi.spyOn(server.database.reader, 'all').mockImplementationOnce(() => {
    throw new Error('disk I/O error')
  })
  await server.expectFault('disk I/O error', () => later(300))
  expect(events.filter(([name]) => name === 'notifications')).toHaveLength(3)
})
