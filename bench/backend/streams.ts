/*
 * Finds out which open windows miss news while documents are being written. One stream is opened
 * for each cookie before the first write, then up to fifty writers post until the time is over,
 * and the streams are judged a second later. The judgement compares times from one process clock:
 * the writers share the start of the latest write, and each handle from listen keeps the time of
 * its last matching event.
 */
import { get } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import { call } from './load.ts'
import { apiDocument, type SeededWorkspace } from './seed.ts'

const WRITERS = 50

interface Result {
  readonly writes: number
  /** Streams that broke off, or never heard of the last write. */
  readonly deaf: number
}

/** Every member keeps a window open while fifty of them write, each a few times a second. */
export async function writeWhileAllListen(
  url: string,
  { id, cookies }: SeededWorkspace,
  seconds: number,
): Promise<Result> {
  const windows = await Promise.all(cookies.map((cookie) => listen(url, cookie)))
  const end = performance.now() + seconds * 1000
  let writes = 0
  let lastWrite = 0
  const write = async (cookie: string, writer: number) => {
    for (let round = 0; performance.now() < end; round++) {
      // Taken before the request, because the event can arrive before the answer to the post does.
      lastWrite = performance.now()
      const body = {
        document: apiDocument(`writer-${writer}/round-${round}`),
        versionComment: null,
      }
      await call(url, { method: 'POST', path: `/api/workspaces/${id}/documents`, cookie, body })
      writes += 1
      await pause(250)
    }
  }
  await Promise.all(cookies.slice(0, WRITERS).map(write))
  // The last event may be held back for a moment.
  await pause(1000)
  const deaf = windows.filter((window) => window.isClosed() || window.lastNews() < lastWrite).length
  // Only after the count: closing a stream marks it closed too, which would make it deaf.
  for (const window of windows) window.close()
  return { writes, deaf }
}

export function listen(url: string, cookie: string, hear = () => {}) {
  return new Promise<{ lastNews: () => number; isClosed: () => boolean; close: () => void }>(
    (resolve, reject) => {
      let lastNews = 0
      let closed = false
      const request = get(
        `${url}/api/notifications/stream`,
        { headers: { cookie } },
        (response) => {
          response.setEncoding('utf8')
          response.on('data', (text: string) => {
            if (!text.includes('event: team-workflow-updated')) return
            lastNews = performance.now()
            hear()
          })
          response.on('close', () => {
            closed = true
          })
          resolve({
            lastNews: () => lastNews,
            isClosed: () => closed,
            close: () => request.destroy(),
          })
        },
      )
      // Once the promise is resolved, reject does nothing, so a later break shows only through
      // isClosed.
      request.on('error', (error) => {
        closed = true
        reject(error)
      })
    },
  )
}
