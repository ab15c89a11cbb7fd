import { serve } from '@hono/node-server'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { listen } from './testing/listen.ts'
import { createTestServer, type TestServer } from './testing/server.ts'

let server: TestServer
let http: ReturnType<typeof serve>
let url: string

beforeAll(async () => {
  server = createTestServer({ limits: true })
  const port = await new Promise((resolve) => {
    const address = { hostname: '127.0.0.1', port: 0 }
    http = serve({ fetch: server.fetch, ...address }, (listening) => resolve(listening.port))
  })
  url = `http://127.0.0.1:${port}`
})
afterAll(async () => {
  await server.close()
  http.close()
})

// biome-ignore lint/suspicious/noExplicitAny: a test compares the body with what it expects.
type Answer = any

async function call(path: string, init: RequestInit = {}): Promise<Answer> {
  const response = await fetch(url + path, init)
  const text = await response.text()
  if (!response.ok) throw new Error(`${response.status} ${text}`)
  return text && JSON.parse(text)
}

/** What the newest mail to somebody holds. */
function mailed(to: string, pattern: RegExp): string {
  return pattern.exec(server.mails.findLast((mail) => mail.to === to)?.text ?? '')?.[0] ?? ''
}

async function signUp(name: string, teamName: string | null) {
  const username = `${name}@example.com`
  await call('/api/auth/register/email-code', {
    method: 'POST',
    body: JSON.stringify({ username }),
  })
  const response = await fetch(`${url}/api/auth/register`, {
    method: 'POST',
    body: JSON.stringify({
      username,
      displayName: name,
      password: 'correct horse',
      emailVerificationCode: mailed(username, /\d{6}/),
      termsOfServiceAgreed: true,
      privacyPolicyAgreed: true,
      onboarding: {
        personalWorkspaceName: name,
        createTeamWorkspace: teamName !== null,
        teamWorkspaceName: teamName ?? '',
        teamXmlEnabled: false,
      },
    }),
  })
  const cookie = response.headers.get('set-cookie')?.split(';')[0] ?? ''
  const send = (method: string) => (path: string, body?: object) =>
    call(path, { method, headers: { cookie }, ...(body && { body: JSON.stringify(body) }) })
  const get = send('GET')
  const workspaces: Answer[] = await get('/api/workspaces')
  return {
    username,
    cookie,
    teamId: workspaces.find((workspace) => workspace.name === teamName)?.id as number,
    get,
    post: send('POST'),
    put: send('PUT'),
  }
}

test('a document goes from a colleague’s draft to readers in another company', async () => {
  const anna = await signUp('anna', '결제팀')
  const ben = await signUp('ben', null)
  const carol = await signUp('carol', '제휴사')
  const team = `/api/workspaces/${anna.teamId}`

  await anna.post(`${team}/invitations`, { email: ben.username, role: 'WORKER' })
  const token = mailed(ben.username, /(?<=\/invite\/)[\w-]+/)
  await ben.post(`/api/workspaces/invitations/by-token/${token}/accept`)

  const draft = await ben.post(`${team}/drafts/new?documentType=API`)
  const write = (draftId: number, content: object) =>
    ben.put(`/api/drafts/${draftId}`, { documentType: 'API', method: 'POST', ...content })
  const requestReview = (draftId: number, comment: string) =>
    ben.post(`/api/drafts/${draftId}/request-review`, { comment })
  await write(draft.id, { title: '결제 승인', endpoint: '/payment' })
  await requestReview(draft.id, '확인해 주세요')
  await anna.post(`/api/drafts/${draft.id}/reject`, { reason: '경로는 복수형으로 써 주세요' })
  const [rejected] = await ben.get(`${team}/drafts`)
  expect(rejected).toMatchObject({
    status: 'REJECTED',
    rejectionReason: '경로는 복수형으로 써 주세요',
  })
  await write(draft.id, { title: '결제 승인', endpoint: '/payments' })
  await requestReview(draft.id, '고쳤습니다')
  const document = await anna.post(`/api/drafts/${draft.id}/merge`)
  expect((await ben.get('/api/notifications')).notifications).toMatchObject([
    { type: 'DOCUMENT_APPROVED', sourceDocumentId: document.id, versionNumber: 1 },
  ])

  const publishLatest = async () => {
    server.wait(1000)
    const [latest] = await anna.get(`/api/documents/${document.id}/versions`)
    return anna.post(`/api/documents/${document.id}/versions/${latest.id}/publish`)
  }
  const published = await publishLatest()
  const publishedDocumentIds = [published.id]

  const carolsWindow = await listen(
    { request: async (path, init) => fetch(`${url}${path}`, init as RequestInit) },
    carol.cookie,
  )
  const carolsNews = () =>
    carolsWindow.events.flatMap(([name, data]) =>
      name === 'notifications' ? (data as Answer).notifications.slice(0, 1) : [],
    )
  await anna.post(`${team}/shared-documents/shares`, {
    publishedDocumentIds,
    sourceType: 'DOCUMENT',
    targetType: 'WORKSPACE',
    targetWorkspaceId: carol.teamId,
  })
  await expect
    .poll(carolsNews)
    .toMatchObject([{ type: 'PENDING_SHARE_REQUESTED', title: '결제 승인' }])
  const received = `/api/received-shared-documents`
  const from = `?workspaceId=${carol.teamId}`
  const [request] = await carol.get(`${received}/requests${from}`)
  await carol.post(`${received}/requests/accept`, { shareIds: request.shareIds })
  const read = () => carol.get(`${received}/${published.id}${from}`)
  expect(await read()).toMatchObject({ versionNumber: 1, endpoint: '/payments' })

  const password = '비밀번호 하나'
  const link = await anna.post(`${team}/public-links`, {
    targetType: 'DOCUMENT',
    publishedDocumentIds,
    label: '결제 승인',
    password,
    // In Seoul, an hour from now.
    expiresAt: '2026-03-02T19:00',
  })
  const visit = () =>
    call(`/api/public-links/${link.token}/documents`, {
      headers: { 'X-Public-Link-Password': Buffer.from(password).toString('latin1') },
    })
  expect(await visit()).toMatchObject([{ title: '결제 승인', versionNumber: 1 }])

  const revision = await ben.post(`/api/documents/${document.id}/drafts/start`)
  await write(revision.id, { title: '결제 승인과 예약', endpoint: '/payments' })
  await requestReview(revision.id, '예약 추가')
  await anna.post(`/api/drafts/${revision.id}/merge`)
  expect(await read()).toMatchObject({ versionNumber: 1 })
  await publishLatest()
  await expect
    .poll(() => carolsNews().at(-1))
    .toMatchObject({
      type: 'PUBLISHED_DOCUMENT_UPDATED',
      title: '결제 승인과 예약',
      publishedDocumentId: published.id,
      versionNumber: 2,
    })
  expect(await read()).toMatchObject({ versionNumber: 2, title: '결제 승인과 예약' })
  expect(await visit()).toMatchObject([{ versionNumber: 2 }])

  server.wait(60 * 60_000)
  await expect(visit()).rejects.toThrow('만료된 공개 링크입니다.')
})
