import { once } from 'node:events'
import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { startDesktop } from './support/desktop.ts'

test('a read ends in the backend when its page cancels it or closes', async () => {
  const { url, nextRead } = await startSlowBackend()
  const desktop = await startDesktop(url)
  onTestFinished(desktop.end)

  const reading = read(desktop.page, 'a')
  const cancelled = await nextRead()
  expect(cancelled.req.headers).not.toHaveProperty('x-quorvane-read-id')
  const isCancelled = await desktop.page.evaluate(
    (id) => window.quorvaneDesktop?.cancelApiRead(id),
    readId('a'),
  )
  expect(isCancelled).toBe(true)
  expect(await reading).toBe(499)
  await hasEnded(cancelled)

  const opening = desktop.context.waitForEvent('page')
  await desktop.page.evaluate(() =>
    window.quorvaneDesktop?.openDeveloperToolsWindow({ tab: 'json' }),
  )
  const tools = await opening
  read(tools, 'b').catch(() => {})
  const abandoned = await nextRead()
  await tools.close()
  await hasEnded(abandoned)
})

/** Answers everything at once but `/api/slow`, which it never does. */
async function startSlowBackend() {
  const reads: ServerResponse[] = []
  const server = createServer((request, response) => {
    if (request.url !== '/api/slow') response.writeHead(401).end()
    else {
      reads.push(response)
      server.emit('read')
    }
  })
  server.listen(0, '127.0.0.1')
  await once(server, 'listening')
  onTestFinished(() => {
    server.closeAllConnections()
    server.close()
  })
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    nextRead: async () => {
      if (reads.length === 0) await once(server, 'read')
      return reads.shift() as ServerResponse
    },
  }
}

function readId(letter: string): string {
  return `00000000-0000-4000-8000-${letter.repeat(12)}`
}

function read(page: Page, letter: string): Promise<number> {
  return page.evaluate(async (id) => {
    await window.quorvaneDesktop?.beginApiRead?.(id)
    const answer = await fetch('/api/slow', { headers: { 'X-Quorvane-Read-Id': id } })
    return answer.status
  }, readId(letter))
}

async function hasEnded(answer: ServerResponse): Promise<void> {
  if (!answer.closed) await once(answer, 'close')
}
