import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Hono } from 'hono'
import type { Services } from '../base/services.ts'
import { findLink } from './queries.ts'
import { isUsable } from './visitors.ts'

/**
 * The page of a link says so by itself when the script doesn't come. That of a link that opens without a password also
 * names all that its first look needs, the answers among it, so that a browser asks for everything at once.
 */
export function createLinkPages(services: Services, pages: string): Hono {
  const site = new Hono()
  site.get('/public/*', async (context, next) => {
    const token = context.req.path.split('/').findLast((segment) => segment !== '') ?? ''
    const isOpen = opensAtOnce(services, token)
    const file = join(pages, isOpen ? 'public/open.html' : 'public/index.html')
    if (!existsSync(file)) return next()
    const page = await readFile(file, 'utf8')
    const html = isOpen ? page.replace('</head>', `${firstAnswers(token)}</head>`) : page
    return context.html(html, 200, { 'Cache-Control': 'no-cache', 'X-Robots-Tag': 'noindex' })
  })
  return site
}

function opensAtOnce({ database, clock }: Services, token: string): boolean {
  const link = findLink(database.reader, token)
  return link?.passwordHash === null && isUsable(link, clock().toISOString())
}

/** As the interface asks for them; a browser hands an early answer only to the very same call. */
function firstAnswers(token: string): string {
  return ['', '/documents']
    .map((path) => `/api/public-links/${token}${path}`)
    .map((url) => `<link rel="preload" as="fetch" crossorigin="use-credentials" href="${url}">`)
    .join('\n')
}
