import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { type Context, Hono, type MiddlewareHandler } from 'hono'
import { blogPageFromPath } from '../../contract/routes/locations.ts'
import { isUnknownLocation } from '../../contract/routes/readRoute.ts'
import { createDownloads } from './downloads.ts'

export interface SiteFolders {
  /** The public pages as the build wrote them, each with its text. */
  readonly pages: string
  /** The built interface, whose entry page is empty. */
  readonly bundle: string
  readonly downloads: string
}

/** The packaged application's own configuration. */
const PRIVATE_FILE = 'desktop-env.json'
const ENTRY_PAGE = /\/index\.html$/i
const BLOG_DOWNLOAD = /^\/blog\/downloads\//
const MARKDOWN = 'text/markdown; charset=utf-8'
const FILE_ENDING = /\.[a-z\d]+$/i
/** These addresses hold a secret. */
const UNLISTED = /^\/(?:public|invite)\//

/** A written page, else a file of the interface, else its entry page. */
export function createSite({ pages, bundle, downloads }: SiteFolders): Hono {
  const site = new Hono()
  site.route('/', createDownloads(downloads))
  site.use('*', serveBuilt(pages), serveBuilt(bundle))
  site.get('/assets/*', (context) => context.notFound())
  site.get('*', (context) => {
    const path = context.req.path.replace(ENTRY_PAGE, '/')
    if (UNLISTED.test(path)) context.header('X-Robots-Tag', 'noindex')
    // A page in its place would be saved under the name of the file.
    else if (FILE_ENDING.test(path)) return context.notFound()
    if (blogPageFromPath(path)?.slug) return sendPage(context, join(pages, 'blog/404.html'), 404)
    const isUnknown = isUnknownLocation({ pathname: path, hash: '' })
    return sendPage(context, join(bundle, 'index.html'), isUnknown ? 404 : 200)
  })
  return site
}

function serveBuilt(root: string): MiddlewareHandler {
  const serve = serveStatic({
    root,
    // The build lays packed copies beside its files.
    precompressed: true,
    rewriteRequestPath: (path) =>
      // However the address spells them.
      path.toLowerCase().includes(PRIVATE_FILE) ? '/none' : path.replace(ENTRY_PAGE, '/'),
  })
  return async (context, next) => {
    const found = await serve(context, async () => {})
    if (!found) return next()
    found.headers.set('Cache-Control', keepingOf(context.req.path))
    // The table of types knows no Markdown.
    if (context.req.path.endsWith('.md')) found.headers.set('Content-Type', MARKDOWN)
    // Links in an article cannot say so themselves.
    if (BLOG_DOWNLOAD.test(context.req.path)) found.headers.set('Content-Disposition', 'attachment')
    return found
  }
}

function keepingOf(path: string): string {
  // Names there carry a hash of their content.
  if (path.startsWith('/assets/')) return 'max-age=31536000, immutable'
  // The page of a link is painted without waiting for it: only at hand can it come first.
  if (path === '/theme.js') return 'max-age=0, stale-while-revalidate=31536000'
  return 'no-cache'
}

async function sendPage(context: Context, file: string, status: 200 | 404): Promise<Response> {
  if (!existsSync(file)) return context.notFound()
  return context.html(await readFile(file, 'utf8'), status, { 'Cache-Control': 'no-cache' })
}
