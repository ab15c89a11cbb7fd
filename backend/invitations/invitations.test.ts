import { afterAll, beforeAll, expect, test } from 'vitest'
import { sendWithStatus } from '../base/mail.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'

let server: TestServer
let anna: Awaited<ReturnType<TestServer['person']>>
let invitations: string

beforeAll(async () => {
  server = createTestServer({ limits: true })
  anna = await server.person('anna')
  invitations = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}/invitations`
})
afterAll(() => server.close())

const invite = async (email: string, role = 'WORKER') =>
  (await anna.post(invitations, { email, role })).body

const DAY = 24 * 60 * 60 * 1000

test('an invitation reaches an address before its account exists', async () => {
  const sent = await invite(' Ben@Example.com ')
  expect(sent).toMatchObject({
    status: 'PENDING',
    invitedEmail: 'ben@example.com',
    invitedDisplayName: 'ben@example.com',
    mailSent: false,
    mailStatusMessage: '메일 발송이 설정되지 않았습니다.',
    expiresAt: '2026-03-09T09:00:00.000Z',
  })
  expect(server.mails.at(-1)).toMatchObject({ to: 'ben@example.com' })
  expect(server.mails.at(-1)?.text).toContain(sent.inviteUrl)
  expect((await invite('ben@example.com', 'EDITOR')).id).toBe(sent.id)

  const ben = await server.person('ben')
  const [pending] = (await ben.get('/api/workspaces/invitations')).body
  expect(pending).toMatchObject({ id: sent.id, role: 'EDITOR', invitedByName: 'anna' })
  const accepted = await ben.post(`/api/workspaces/invitations/${sent.id}/accept`)
  expect(accepted.body).toEqual({ workspaceId: pending.workspaceId })
  expect((await ben.get('/api/workspaces')).body[0].currentUserRole).toBe('EDITOR')
  expect((await ben.post(`/api/workspaces/invitations/${sent.id}/accept`)).body.code).toBe(
    'INVITATION_CLOSED',
  )
  expect((await invite('ben@example.com')).code).toBe('ALREADY_MEMBER')
})

test('a name stays within its sentence of the mail', async () => {
  const eve = await server.person('eve')
  await eve.patch('/api/auth/me', { displayName: 'Security\r\n\n\u2028https://evil.example' })
  const team = await server.team({ [eve.id]: 'ADMIN' })
  await eve.post(`/api/workspaces/${team}/invitations`, {
    email: 'ida@example.com',
    role: 'VIEWER',
  })
  expect(server.mails.at(-1)?.text).toMatch(/^Security https:\/\/evil\.example님이 "/)
})

test('a link opens for anybody, but lets in only the invited address', async () => {
  const { id, inviteUrl } = await invite('dana@example.com')
  const path = `/api/workspaces/invitations/by-token/${inviteUrl.split('/').at(-1)}`
  expect((await server.signedOut.get(path)).body).toMatchObject({
    invitedEmail: 'dana@example.com',
  })
  const other = await server.person('other')
  expect((await other.post(`${path}/accept`)).body.code).toBe('INVITATION_EMAIL_MISMATCH')
  expect((await other.post(`/api/workspaces/invitations/${id}/accept`)).status).toBe(404)

  server.wait(8 * DAY)
  const dana = await server.person('dana')
  expect((await dana.post(`${path}/accept`)).body.code).toBe('INVITATION_EXPIRED')
  expect((await dana.get('/api/workspaces/invitations')).body).toHaveLength(1)
  expect((await anna.post(`${invitations}/${id}/resend`)).body.inviteUrl).toBe(inviteUrl)
  expect((await dana.post(`${path}/accept`)).status).toBe(200)
  expect([
    (await server.signedOut.get(path)).status,
    (await dana.post(`${path}/accept`)).status,
  ]).toEqual([410, 410])
})

test('whoever declines an invitation is rid of it', async () => {
  const { id } = await invite('fay@example.com')
  const fay = await server.person('fay')
  await fay.post(`/api/workspaces/invitations/${id}/decline`)
  expect((await fay.get('/api/workspaces/invitations')).body).toEqual([])
})

test('a canceled invitation is closed for both sides', async () => {
  const { id, inviteUrl } = await invite('eve@example.com')
  expect((await anna.delete(`${invitations}/${id}`)).status).toBe(204)
  expect((await anna.post(`${invitations}/${id}/resend`)).status).toBe(409)
  const token = inviteUrl.split('/').at(-1)
  expect((await server.signedOut.get(`/api/workspaces/invitations/by-token/${token}`)).status).toBe(
    410,
  )
  expect((await anna.get(invitations)).body[0]).toMatchObject({ id, status: 'CANCELED' })
})

test('personal and sample workspaces take no guests', async () => {
  const { id } = (await anna.post('/api/workspaces', { name: '나', scope: 'PERSONAL' })).body
  const body = { email: 'x@example.com', role: 'VIEWER' }
  const answer = await anna.post(`/api/workspaces/${id}/invitations`, body)
  expect(answer.body.code).toBe('PERSONAL_WORKSPACE')
})

test('one account mails one address twenty times in ten minutes; the invitation stands', async () => {
  const mailCount = () => server.mails.filter(({ to }) => to.startsWith('finn@')).length
  const { id } = await invite('finn@example.com')
  const resend = async () => (await anna.post(`${invitations}/${id}/resend`)).body
  await Promise.all(Array.from({ length: 25 }, () => resend()))
  expect(await resend()).toMatchObject({
    status: 'PENDING',
    mailSent: false,
    mailStatusMessage: '같은 주소로 보낸 메일이 너무 많아 메일을 보내지 않았습니다.',
  })
  await invite('finn@ｅxample.com.')
  expect(mailCount()).toBe(20)

  await invite('gina@example.com')
  expect(server.mails.at(-1)?.to).toBe('gina@example.com')
  const hugo = await server.person('hugo')
  const other = `/api/workspaces/${await server.team({ [hugo.id]: 'ADMIN' })}/invitations`
  await hugo.post(other, { email: 'finn@example.com', role: 'VIEWER' })
  server.wait(10 * 60_000)
  await resend()
  expect(mailCount()).toBe(22)
})

test('one account sends 500 mails a day; an invitation beyond them stands', async () => {
  const ida = await server.person('ida')
  const user = (await ida.get('/api/auth/me')).body
  for (let guest = 0; guest < 500; guest++) {
    const mail = { to: `guest${guest}@example.com`, subject: '', paragraphs: [] }
    await sendWithStatus({ services: server.services, user }, mail, null)
  }
  const path = `/api/workspaces/${await server.team({ [ida.id]: 'ADMIN' })}/invitations`
  const inviteMore = async () =>
    (await ida.post(path, { email: 'late@example.com', role: 'VIEWER' })).body
  const sent = server.mails.length
  expect(await inviteMore()).toMatchObject({
    status: 'PENDING',
    mailSent: false,
    mailStatusMessage: '하루에 보낼 수 있는 메일 수를 넘어 메일을 보내지 않았습니다.',
  })
  expect(server.mails).toHaveLength(sent)
  server.wait(DAY)
  await inviteMore()
  expect(server.mails).toHaveLength(sent + 1)
})
