import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Hono } from 'hono'
import type { Services } from '../base/services.ts'
import { findLink } from './queries.ts'
import { isUsable } from './visitors.ts'

/**
 * The page of a link that opens without a password names all that its first look needs, the answers among it, so
 * that a browser asks for everything at once. Any other link gets the empty page of the interface.
 */
export function createLinkPages(services: Services, pages: string): Hono {
  const site = new Hono()
  const file = join(pages, 'public/index.html')
  site.get('/public/*', async (context, next) => {
    const token = context.req.path.split('/').findLast((segment) => segment !== '') ?? ''
    if (!opensAtOnce(services, token) || !existsSync(file)) return next()
    const page = await readFile(file, 'utf8')
    return context.html(page.replace('</head>', `${firstAnswers(token)}</head>`), 200, {
      'Cache-Control': 'no-cache',
      'X-Robots-Tag': 'noindex',
    })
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
