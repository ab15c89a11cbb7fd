import { appendFileSync, readFileSync } from 'node:fs'
import { test } from 'vitest'
import { createTestServer } from './testing/server.ts'
test('bench', async () => {
  const t: Record<string, number> = {}
  for (const kind of ['whole', 'split']) {
    const server = createTestServer()
    const admin = await server.person('admin')
    const ws = await server.team({ [admin.id]: 'ADMIN' })
    const props = Object.fromEntries(Array.from({ length: 15 }, (_, i) => [`field${i}`, { type: 'string', description: `What field ${i} means`, example: `value ${i}` }]))
    const file = (isSplit: boolean) => { const schema = { type: 'object', properties: { ...props, part: isSplit ? { $ref: './o.yaml#/P' } : { $ref: '#/components/schemas/P' } } }
      const content = { 'application/json': { schema } }
      return JSON.stringify({ openapi: '3.0.3', info: { title: 'L' }, components: { schemas: { P: { type: 'object', properties: props } } }, paths: Object.fromEntries(Array.from({ length: 3000 }, (_, i) => [`/i/${i}/{id}`, { put: { tags: [`A${i % 40}`], summary: `Change ${i}`, requestBody: { content }, responses: { 200: { content }, 404: { description: 'Unknown' } } } }])) }) }
    for (const [i, f] of [file(false), file(kind === 'split'), file(kind === 'split')].entries()) {
      const begin = performance.now()
      const r = await admin.post(`/api/workspaces/${ws}/imports/openapi/commit`, { content: f })
      t[`${kind}${i + 1}`] = Math.round(performance.now() - begin)
      if (r.status >= 300) t.error = r.status
    }
    await server.close()
  }
  appendFileSync('/tmp/70/bench.log', `${process.cwd().split('/').at(-1)} ${JSON.stringify(t)}\n`)
}, 300000)
