import { expect, onTestFinished, test } from 'vitest'
import { createTestServer } from '../testing/server.ts'

/** A workspace with these paths, for more imports of the same API. */
async function imported(...paths: readonly string[]) {
  const server = createTestServer()
  onTestFinished(server.close)
  const admin = await server.person('admin')
  const workspace = `/api/workspaces/${await server.team({ [admin.id]: 'ADMIN' })}`
  const send = async (step: string, next: readonly string[]) => {
    const operation = { get: { summary: '결제' } }
    const content = JSON.stringify({
      openapi: '3.0.0',
      info: { title: '상점' },
      paths: Object.fromEntries(next.map((path) => [path, operation])),
    })
    return (await admin.post(`${workspace}/imports/openapi/${step}`, { content })).body
  }
  await send('commit', paths)
  return { admin, send }
}

const CHANGED = { changeStatus: 'CHANGED', changedSections: ['메서드·경로', '경로 파라미터'] }
const UNCHANGED = { changeStatus: 'UNCHANGED' }
const NEW = { duplicate: false }

test.each([
  ['another name', ['/p/{id}'], ['/p/{paymentId}'], [CHANGED]],
  ['a path that is still there', ['/p/{id}'], ['/p/{paymentId}', '/p/{id}'], [NEW, UNCHANGED]],
  ['one document for two', ['/p/{id}'], ['/p/{a}', '/p/{b}'], [CHANGED, NEW]],
  ['a name outside the braces', ['/p/{id}'], ['/q/{id}'], [NEW]],
])('a placeholder with %s', async (_, before, after, expected) => {
  const { send } = await imported(...before)
  expect((await send('preview', after)).uncategorizedOperations).toMatchObject(expected)
})

test('what somebody wrote about a placeholder goes on under its new name', async () => {
  const { admin, send } = await imported('/p/{id}')
  const { body } = await admin.get('/api/documents/1')
  const pathParameters = [{ ...body.pathParameters[0], description: '결제 번호' }]
  await admin.put('/api/documents/1', {
    document: { ...body, pathParameters, expectedLatestVersionNumber: 1 },
  })
  await send('commit', ['/p/{paymentId}'])
  expect((await admin.get('/api/documents/1')).body).toMatchObject({
    endpoint: '/p/{paymentId}',
    pathParameters: [{ keyName: 'paymentId', description: '결제 번호' }],
  })
})
