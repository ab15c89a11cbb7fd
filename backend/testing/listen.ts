import type { TestServer } from './server.ts'

/** Reads the live events of one window as they arrive. */
export async function listen(server: Pick<TestServer, 'request'>, cookie: string) {
  const response = await server.request('/api/notifications/stream', { headers: { cookie } })
  const events: [name: string, data: unknown][] = []
  const ended = (async () => {
    for await (const chunk of response.body ?? []) {
      const [, name = '', data = ''] =
        /^event: (.+)\ndata: (.+)\n\n$/.exec(new TextDecoder().decode(chunk)) ?? []
      events.push([name, JSON.parse(data)])
    }
  })()
  return { events, ended }
}
