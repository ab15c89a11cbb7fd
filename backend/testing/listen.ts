import type { TestServer } from './server.ts'

/** Reads the live events of one window as they arrive. */
export async function listen(server: Pick<TestServer, 'request'>, cookie: string) {
  const response = await server.request('/api/notifications/stream', { headers: { cookie } })
  const events: [name: string, data: unknown][] = []
  const ended = (async () => {
    const decoder = new TextDecoder()
    let text = ''
    for await (const chunk of response.body ?? []) {
      const parts = (text + decoder.decode(chunk, { stream: true })).split('\n\n')
      text = parts.pop() ?? ''
      for (const part of parts) {
        const [, name = '', data = ''] = /^event: (.+)\ndata: (.+)$/.exec(part) ?? []
        events.push([name, JSON.parse(data)])
      }
    }
  })()
  return { events, ended }
}
