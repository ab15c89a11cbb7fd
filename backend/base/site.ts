import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { GOOGLE_RETURN_PAGE } from '../accounts/googleReturnPage.ts'

/** The packaged application's own configuration. */
const PRIVATE_FILE = 'desktop-env.json'

/** The built interface, with its entry page for every path that is a page of the application. */
export function createSite(bundle: string, downloads: string): Hono {
  const site = new Hono()
  site.use('/downloads/*', serveStatic({ root: downloads, rewriteRequestPath: withoutSection }))
  site.get('/downloads/*', (context) => context.notFound())
  site.get('/auth/google/callback', (context) => context.html(GOOGLE_RETURN_PAGE))
  site.get(`/${PRIVATE_FILE}`, (context) => context.notFound())
  site.use(
    '*',
    serveStatic({
      root: bundle,
      // The build lays packed copies beside the files of assets/.
      precompressed: true,
      // However the address spells it.
      rewriteRequestPath: (path) => (path.toLowerCase().includes(PRIVATE_FILE) ? '/none' : path),
      onFound: (path, context) => {
        // Names below assets/ carry a hash of their content.
        const lasting = path.includes('/assets/')
        context.header('Cache-Control', lasting ? 'max-age=31536000, immutable' : 'no-cache')
      },
    }),
  )
  site.get('/assets/*', (context) => context.notFound())
  site.get('*', async (context) => {
    const page = join(bundle, 'index.html')
    if (!existsSync(page)) return context.notFound()
    return context.html(await readFile(page, 'utf8'), 200, { 'Cache-Control': 'no-cache' })
  })
  return site
}

function withoutSection(path: string): string {
  return path.replace(/^\/downloads/, '')
}
