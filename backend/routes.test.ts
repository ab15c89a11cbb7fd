import { afterAll, beforeAll, expect, test } from 'vitest'
import { ROLE_ORDER_ASCENDING, type WorkspaceRole } from '../contract/api/workspaces.ts'
import { isAtLeast } from '../contract/rights.ts'
import type { Route } from './http/route.ts'
import { routes } from './routes.ts'
import { addExamples, examplePath } from './testing/examples.ts'
import { createTestServer, type TestServer } from './testing/server.ts'

let server: TestServer
let people: Record<WorkspaceRole | 'STRANGER', Awaited<ReturnType<TestServer['person']>>>

beforeAll(async () => {
  server = createTestServer()
  people = {
    STRANGER: await server.person('stranger'),
    VIEWER: await server.person('viewer'),
    WORKER: await server.person('worker'),
    EDITOR: await server.person('editor'),
    ADMIN: await server.person('admin'),
  }
})
afterAll(() => server.close())

/** The path in a workspace of its own, so that no call finds what another one left behind. */
async function pathFor(route: Route) {
  const workspaceId = await server.team({
    [people.ADMIN.id]: 'ADMIN',
    ...Object.fromEntries(ROLE_ORDER_ASCENDING.map((role) => [people[role].id, role])),
  })
  const examples = await server.change((change) =>
    addExamples(change, workspaceId, people.WORKER.id),
  )
  return examplePath(route.path, examples)
}

const ask = async (route: Route, caller: { call: TestServer['signedOut']['call'] }) =>
  caller.call(route.method, await pathFor(route))

const cases = routes.map((route) => [`${route.method} ${route.path}`, route] as const)

const inWorkspace = cases.filter(([, { path }]) => /:workspaceId\/.*:\w+Id/.test(path))

test.each(inWorkspace)('%s finds nothing of another workspace', async (_, route) => {
  const otherId = await server.team({ [people.ADMIN.id]: 'ADMIN' })
  const path = (await pathFor(route)).replace(/workspaces\/\d+/, `workspaces/${otherId}`)
  const body = route.method === 'GET' ? undefined : { role: 'VIEWER' }
  expect((await people.ADMIN.call(route.method, path, body)).status).toBe(404)
})

test.each(cases)('%s lets in whom it should', async (_, route) => {
  const signedOut = await ask(route, server.signedOut)
  if (route.least === 'ANYONE') return expect([401, 500]).not.toContain(signedOut.status)
  expect(signedOut.body.code).toBe('AUTH_REQUIRED')

  const stranger = await ask(route, people.STRANGER)
  if (route.least === 'USER') return expect([401, 500]).not.toContain(stranger.status)
  expect(stranger.body.code).toBe('NOT_MEMBER')

  for (const role of ROLE_ORDER_ASCENDING.filter(
    (one) => !isAtLeast(one, route.least as WorkspaceRole),
  )) {
    const refused = await ask(route, people[role])
    expect(refused.status, role).toBe(403)
    expect(refused.body.code, role).not.toBe('NOT_MEMBER')
  }
  for (const role of [route.least as WorkspaceRole, 'ADMIN'] as const) {
    const { status, body } = await ask(route, people[role])
    expect([200, 204, 400, 404, 409], `${role}: ${JSON.stringify(body)}`).toContain(status)
  }
})
