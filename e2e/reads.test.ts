import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { startDesktop } from './support/desktop.ts'
import { waitFor } from './support/waitFor.ts'

test('a read ends in the backend when the page cancels it or its window closes', async () => {
  const waiting = new Set<string>()
  const backend = createServer(({ url = '' }, answer) => {
    if (!url.startsWith('/api/waits')) return void answer.writeHead(404).end()
    waiting.add(url)
    answer.on('close', () => waiting.delete(url))
  })
  await new Promise<void>((resolve) => backend.listen(0, '127.0.0.1', resolve))
  const { port } = backend.address() as AddressInfo
  const desktop = await startDesktop(`http://127.0.0.1:${port}`)
  try {
    const { page, context } = desktop
    const opened = context.waitForEvent('page')
    await page.evaluate(() => window.quorvaneDesktop?.openDeveloperToolsWindow({ tab: 'json' }))
    const tools = await opened

    const status = read(page, '/api/waits/main')
    read(tools, '/api/waits/tools').catch(() => {})
    await waitFor(() => expect(waiting.size).toBe(2))
    await page.evaluate(() => window.quorvaneDesktop?.cancelApiRead(window.name))
    expect(await status).toBe(499)
    await waitFor(() => expect([...waiting]).toEqual(['/api/waits/tools']))
    await tools.close()
    await waitFor(() => expect(waiting.size).toBe(0))
  } finally {
    await desktop.end()
    backend.close()
  }
})

/** Registers a read under an id that the page keeps as its name, and answers its status. */
function read(page: Page, path: string): Promise<number> {
  return page.evaluate(async (address) => {
    window.name = crypto.randomUUID()
    await window.quorvaneDesktop?.beginApiRead?.(window.name)
    const answer = await fetch(address, { headers: { 'X-Quorvane-Read-Id': window.name } })
    return answer.status
  }, path)
}
