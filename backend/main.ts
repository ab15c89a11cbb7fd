import { existsSync, readFileSync } from 'node:fs'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'

const bundle = new URL('../desktop-web-dist/', import.meta.url)
const app = new Hono()

app.all('/api/*', (context) =>
  context.json(
    { message: '로그인이 만료되었습니다. 다시 로그인해 주세요.', code: 'AUTH_REQUIRED' },
    401,
  ),
)
app.use('*', serveStatic({ root: bundle.pathname }))
app.get('*', (context) => {
  const page = new URL('index.html', bundle)
  return existsSync(page) ? context.html(readFileSync(page, 'utf8')) : context.notFound()
})

const server = serve(
  {
    fetch: app.fetch,
    hostname: process.env.QUORVANE_HOST ?? '127.0.0.1',
    port: Number(process.env.QUORVANE_PORT ?? 8080),
  },
  (address) => console.log(`Quorvane backend: http://127.0.0.1:${address.port}`),
)
process.once('SIGTERM', () => server.close())
