import { request } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import type { Id } from '../../contract/api/common.ts'
import { call } from './load.ts'
import { apiDocument, PASSWORD, reviseAll, type SeededWorkspace } from './seed.ts'
import { listen } from './streams.ts'

/** Gets ready unwatched, and answers the work that others are not to notice. */
export type Burden = () => Promise<() => Promise<unknown>>

const REPEAT_MS = 3000

/** The worst that one caller can send, each again and again. */
export function largeBodies(url: string, sender: SeededWorkspace): Record<string, Burden> {
  const team = `/api/workspaces/${sender.id}`
  const [cookie = ''] = sender.cookies
  const repeated =
    (path: string, status: number, text: () => string): Burden =>
    async () => {
      const body = Buffer.from(text())
      return async () => {
        const end = performance.now() + REPEAT_MS
        while (performance.now() < end)
          await call(url, { method: 'POST', path, cookie, body, status })
      }
    }
  const zeros = (count: number) => `{"notificationIds":[${'0,'.repeat(count - 1)}0]}`
  const levels = () => '['.repeat(9_000_000) + ']'.repeat(9_000_000)
  const saved = (more: object) => JSON.stringify({ document: { ...apiDocument('large'), ...more } })
  const rows = (count: number) => saved({ headers: Array(count).fill({ keyName: 'a' }) })
  const guide = () => saved({ documentType: 'TEXT', content: '<p>Some words.</p>'.repeat(1e6) })
  const [read, documents] = ['/api/notifications/read', `${team}/documents`]
  const apiTest = `${team}/endpoint-tests/execute`
  return {
    'sign-in of 18 MB': repeated('/api/auth/login', 413, levels),
    '10 million ids': repeated(read, 413, () => zeros(10_000_000)),
    '100,000 wrong ids': repeated(read, 400, () => zeros(100_000)),
    '9 million levels': repeated(documents, 413, levels),
    'API test, zeros': repeated(apiTest, 413, () => zeros(10_000_000)),
    'API test, 20 MB': repeated(apiTest, 400, () => JSON.stringify({ body: 'a'.repeat(2e7) })),
    '330,000 rows': repeated(documents, 413, () => rows(330_000)),
    '10,000 rows': repeated(documents, 200, () => rows(9975)),
    'guide of 18 MB': repeated(documents, 200, guide),
    '100 half-sent': async () => () => sendHalves(`${url}/api/auth/login`, 100),
    '150 passwords': async () => {
      const [sourceDocumentIds, published] = [
        sender.documentIds.slice(0, 1),
        `${team}/shared-documents`,
      ]
      await call(url, {
        method: 'POST',
        path: `${published}/publish-latest`,
        cookie,
        body: { sourceDocumentIds },
      })
      const [document] = JSON.parse(await call(url, { path: published, cookie }))
      const body = {
        targetType: 'DOCUMENT',
        publishedDocumentIds: [document.id],
        label: 'For a partner',
        password: PASSWORD,
      }
      const link = { method: 'POST', path: `${team}/public-links`, cookie, body }
      return () => Promise.all(Array.from({ length: 150 }, () => call(url, link)))
    },
  }
}

async function sendHalves(address: string, count: number) {
  const half = Buffer.alloc(30_000, ' ')
  const headers = { 'content-length': 2 * half.length }
  const sent = Array.from({ length: count }, () => request(address, { method: 'POST', headers }))
  for (const one of sent) one.on('error', () => undefined).write(half)
  await pause(REPEAT_MS)
  for (const one of sent) one.destroy()
}

/** All documents of a workspace go to another one and are taken back, in this order. */
export function longWrites(
  url: string,
  dataFolder: string,
  sender: SeededWorkspace,
  partner: SeededWorkspace,
): Record<string, Burden> {
  const path = `/api/workspaces/${sender.id}/shared-documents`
  const [cookie = ''] = sender.cookies
  const count = sender.documentIds.length
  const get = async (end: string) => JSON.parse(await call(url, { path: path + end, cookie }))
  const shareIds = async () => (await get('/shares')).map((one: { shareId: Id }) => one.shareId)
  /** Every receiver has a window open, and the answer has to count all documents. */
  const watched = async (path: string, body: object, counted: string, caller = cookie) => {
    const windows = await Promise.all(partner.cookies.map((one) => listen(url, one)))
    return async () => {
      const answer = JSON.parse(await call(url, { method: 'POST', path, cookie: caller, body }))
      if (answer[counted] !== count) throw new Error(`${path}: ${counted} ${answer[counted]}`)
      for (const window of windows) window.close()
    }
  }
  const publish = () =>
    watched(`${path}/publish-latest`, { sourceDocumentIds: sender.documentIds }, 'publishedCount')
  return {
    'publish 5,000': publish,
    'share 5,000': async () => {
      const publishedDocumentIds = (await get('')).map((one: { id: Id }) => one.id)
      const target = { targetType: 'WORKSPACE', targetWorkspaceId: partner.id }
      const body = { publishedDocumentIds, sourceType: 'CATEGORY', ...target }
      return watched(`${path}/shares`, body, 'createdCount')
    },
    'accept 5,000': async () => {
      const accept = '/api/received-shared-documents/requests/accept'
      return watched(accept, { shareIds: await shareIds() }, 'updatedCount', partner.cookies[0])
    },
    'to 200 receivers': async () => {
      await reviseAll(dataFolder, sender)
      return publish()
    },
    'take back 5,000': async () =>
      watched(`${path}/shares/revoke`, { shareIds: await shareIds() }, 'removedCount'),
  }
}
