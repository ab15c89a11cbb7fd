import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let anna: Person
let ben: Person
let team: string

beforeAll(async () => {
  server = createTestServer({ limits: true })
  anna = await server.person('anna')
  ben = await server.person('ben')
})
afterAll(() => server.close())

beforeEach(async () => {
  team = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN', [ben.id]: 'WORKER' })}`
})

async function memberIds() {
  const members: { id: number; displayName: string }[] = (await anna.get(`${team}/members`)).body
  return Object.fromEntries(members.map(({ id, displayName }) => [displayName, id]))
}

test('whoever creates a workspace owns it, and a role decides what it offers', async () => {
  const created = await ben.post('/api/workspaces', { name: ' 새 팀 ', scope: 'TEAM' })
  expect(created.body).toMatchObject({
    name: '새 팀',
    ownerUserId: ben.id,
    currentUserRole: 'ADMIN',
    canAccessDrafts: true,
    canAccessReviewCenter: true,
    canPublishDocuments: true,
    canUseGitIntegration: true,
    xmlEnabled: false,
    publicShareDomain: null,
  })
  expect((await ben.post('/api/workspaces', { name: ' ', scope: 'TEAM' })).body.code).toBe(
    'NAME_REQUIRED',
  )
  const offered = (await ben.get('/api/workspaces')).body.find(({ id }: { id: number }) =>
    team.endsWith(`/${id}`),
  )
  expect(offered).toMatchObject({
    currentUserRole: 'WORKER',
    canAccessDrafts: true,
    canAccessReviewCenter: false,
    canPublishDocuments: false,
    canUseAiIntegration: true,
    canUseGitIntegration: false,
  })
})

test('the last administrator stays; the longest-serving one inherits', async () => {
  expect((await anna.post(`${team}/leave`)).body.code).toBe('LAST_ADMIN')
  const ids = await memberIds()
  const promote = (id: number | undefined) =>
    anna.put(`${team}/members/${id}/role`, { role: 'ADMIN' })
  expect((await promote(ids.anna)).body.code).toBe('OWN_MEMBERSHIP')
  expect((await promote(999_999)).body.code).toBe('MEMBER_NOT_FOUND')
  expect((await promote(ids.ben)).body).toMatchObject({ userId: ben.id, role: 'ADMIN' })
  expect((await anna.post(`${team}/leave`)).status).toBe(204)
  expect((await anna.get(`${team}/members`)).body.code).toBe('NOT_MEMBER')
  const [workspace] = (await ben.get('/api/workspaces')).body.filter(({ id }: { id: number }) =>
    team.endsWith(`/${id}`),
  )
  expect(workspace.ownerUserId).toBe(ben.id)
})

test('a share domain begins as a request to the operator', async () => {
  const settings = {
    xmlEnabled: true,
    brandingName: null,
    brandingLogoDataUrl: null,
    hideQuorvaneBranding: false,
  }
  const save = (publicShareDomain: string) =>
    anna.put(`${team}/settings`, { ...settings, publicShareDomain })
  expect((await save('')).body).toMatchObject({ xmlEnabled: true, publicShareDomain: null })
  expect((await anna.post(`${team}/custom-domain-request/resend`)).body.code).toBe(
    'NO_DOMAIN_REQUEST',
  )
  const requested = (await save('Docs.Example.com')).body
  expect(requested).toMatchObject({
    publicShareDomain: 'docs.example.com',
    publicShareDomainActive: false,
    publicShareDomainRequestedAt: '2026-03-02T09:00:00.000Z',
  })
  server.wait(1000)
  expect((await save('docs.example.com')).body).toEqual(requested)
  const resend = async () => (await anna.post(`${team}/custom-domain-request/resend`)).status
  const resent = await Promise.all(Array.from({ length: 20 }, resend))
  expect(resent.sort()).toEqual([...Array(19).fill(200), 429])
  const renamed = { ...settings, publicShareDomain: '', name: '플랫폼 팀' }
  expect((await anna.put(`${team}/settings`, renamed)).body).toMatchObject({
    name: '플랫폼 팀',
    publicShareDomain: null,
    publicShareDomainRequestedAt: null,
  })
})

test('a workspace is deleted only as it was confirmed, and says what recipients lose', async () => {
  const document = { title: '안내', documentType: 'TEXT' }
  const { id } = (await anna.post(`${team}/documents`, { document })).body
  const [version] = (await anna.get(`/api/documents/${id}/versions`)).body
  const published = (await anna.post(`/api/documents/${id}/versions/${version.id}/publish`)).body.id
  const target = { targetType: 'USER', targetEmail: 'ben@example.com' }
  const share = { ...target, publishedDocumentIds: [published], sourceType: 'DOCUMENT' }
  await anna.post(`${team}/shared-documents/shares`, share)
  const impact = async () => (await anna.get(`${team}/impact`)).body
  const offered = await impact()
  expect(offered).toMatchObject({ receivedDocumentCount: 0, recipientCount: 0 })
  const [request] = (await ben.get('/api/received-shared-documents/requests')).body
  await ben.post('/api/received-shared-documents/requests/accept', { shareIds: request.shareIds })
  const confirmed = await impact()
  expect(confirmed).toMatchObject({ receivedDocumentCount: 1, recipientCount: 1 })

  const remove = (state: string) => anna.delete(`${team}?expectedState=${state}`)
  expect((await remove(offered.state)).body.code).toBe('DELETION_CHANGED')
  await ben.post(`${team}/drafts/new`)
  expect((await remove(confirmed.state)).body.code).toBe('DELETION_CHANGED')
  expect((await remove((await impact()).state)).status).toBe(204)
})

test('a deleted workspace is gone with everything in it', async () => {
  const id = Number(team.split('/').at(-1))
  await anna.post(`${team}/invitations`, { email: 'new@example.com', role: 'VIEWER' })
  await anna.post(`${team}/documents`, { document: { title: '안내', documentType: 'TEXT' } })
  expect((await anna.delete(team)).status).toBe(204)
  expect((await anna.get(`${team}/members`)).body.code).toBe('WORKSPACE_NOT_FOUND')
  const left = server.database.reader.count`
    SELECT (SELECT count(*) FROM documents WHERE workspace_id = ${id})
      + (SELECT count(*) FROM invitations WHERE workspace_id = ${id})
      + (SELECT count(*) FROM members WHERE workspace_id = ${id})`
  expect(left).toBe(0)
})

test('a personal workspace has no drafts and no grants, and can’t be left', async () => {
  const { id } = (await anna.post('/api/workspaces', { name: '나', scope: 'PERSONAL' })).body
  const personal = `/api/workspaces/${id}`
  expect((await anna.post(`${personal}/drafts/new`)).body.code).toBe('DRAFTS_TEAM_ONLY')
  expect((await anna.get(`${personal}/integration-permissions`)).body.code).toBe(
    'PERSONAL_WORKSPACE',
  )
  expect((await anna.post(`${personal}/leave`)).body.code).toBe('PERSONAL_WORKSPACE')
})

test.each([
  ['data:image/png;base64,iVBORw0KGgo=', 'data:image/png;base64,iVBORw0KGgo='],
  ['https://elsewhere.example/logo.png', null],
  ['//elsewhere.example/logo.png', null],
  ['data:text/html,<h1>Shop</h1>', null],
  ['', null],
  [null, null],
])('a logo is a picture, never an address: %s', async (brandingLogoDataUrl, logo) => {
  const { status, body } = await anna.put(`${team}/settings`, {
    xmlEnabled: true,
    brandingName: null,
    brandingLogoDataUrl,
    hideQuorvaneBranding: false,
    publicShareDomain: '',
  })
  expect([status, body.xmlEnabled, body.brandingLogoDataUrl]).toEqual([200, true, logo])
})
