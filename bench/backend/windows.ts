import { once } from 'node:events'
import { Agent, get, type IncomingMessage } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import type { Id } from '../../contract/api/common.ts'
import { call } from './load.ts'
import { apiDocument, type SeededWorkspace } from './seed.ts'
import { listen } from './streams.ts'

const SAVED_EVERY_MS = 2000

interface Result {
  /** From each save until the last window had its lists, in milliseconds. */
  readonly lists: readonly number[]
  /** What each document took that somebody opened meanwhile. */
  readonly opened: readonly number[]
}

/** All but the first member have a window open, which reads its lists whenever one of them saves. */
export async function saveBeforeWindows(
  url: string,
  { id, cookies: [reader = '', saver = '', ...others], documentIds }: SeededWorkspace,
  saves: number,
): Promise<Result> {
  const windows = await Promise.all([saver, ...others].map((cookie) => openWindow(url, id, cookie)))
  const lists: number[] = []
  const opened: number[] = []
  const openDocuments = async () => {
    while (lists.length < saves) {
      const begin = performance.now()
      const path = `/api/documents/${documentIds[opened.length % documentIds.length]}`
      await call(url, { path, cookie: reader })
      opened.push(performance.now() - begin)
      await pause(20)
    }
  }
  const save = async () => {
    while (lists.length < saves) {
      const begin = performance.now()
      const path = `/api/workspaces/${id}/documents`
      const body = { document: apiDocument(`windows/${lists.length}`), versionComment: null }
      await call(url, { method: 'POST', path, cookie: saver, body })
      while (windows.some((window) => window.showsNewsOf() < begin)) await pause(2)
      lists.push(performance.now() - begin)
      await pause(begin + SAVED_EVERY_MS - performance.now())
    }
  }
  await Promise.all([openDocuments(), save()])
  for (const window of windows) window.close()
  return { lists, opened }
}

async function openWindow(url: string, workspaceId: Id, cookie: string) {
  const agent = new Agent({ keepAlive: true, maxSockets: 5 })
  let heard = 0
  let shown = 0
  let isReading = false
  const readLists = async () => {
    heard = performance.now()
    if (isReading) return
    isReading = true
    while (shown < heard) {
      const news = heard
      const paths = ['categories', 'documents', 'drafts', 'category-drafts']
      await Promise.all(
        paths.map((path) =>
          readPacked(`${url}/api/workspaces/${workspaceId}/${path}`, cookie, agent),
        ),
      )
      shown = news
    }
    isReading = false
  }
  const stream = await listen(url, cookie, () => void readLists())
  await readLists()
  return {
    /** When it heard of the last save that its lists hold. */
    showsNewsOf: () => shown,
    close: () => {
      stream.close()
      agent.destroy()
    },
  }
}

/** As a browser asks for it, which also tries again when a connection was closed for having rested. */
async function readPacked(address: string, cookie: string, agent: Agent): Promise<void> {
  const sent = get(address, { agent, headers: { cookie, 'accept-encoding': 'gzip' } })
  try {
    const [response] = (await once(sent, 'response')) as [IncomingMessage]
    if (response.statusCode !== 200) throw new Error(`${address}: ${response.statusCode}`)
    response.resume()
    await once(response, 'end')
  } catch (error) {
    if (!sent.reusedSocket) throw error
    await readPacked(address, cookie, agent)
  }
}
