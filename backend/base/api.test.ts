import { afterAll, beforeAll, expect, test } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

let server: TestServer
beforeAll(() => {
  server = createTestServer()
})
afterAll(() => server.close())

test('a route answers members only', async () => {
  const anna = await server.person('anna')
  const stranger = await server.person('stranger')
  const path = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}/members`

  expect((await server.signedOut.get(path)).body.code).toBe('AUTH_REQUIRED')
  expect((await stranger.get(path)).body.code).toBe('NOT_MEMBER')
  const answer = await anna.get(path)
  expect(answer.status).toBe(200)
  expect(answer.body).toMatchObject([{ userId: anna.id, displayName: 'anna', role: 'ADMIN' }])
  expect(answer.headers.get('server-timing')).toMatch(
    /^app;dur=[\d.]+, sql;dur=[\d.]+;desc="queries=3"$/,
  )
  expect((await anna.get('/api/workspaces/999/members')).body.code).toBe('WORKSPACE_NOT_FOUND')
})
