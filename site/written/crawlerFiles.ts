import { escapeHtml } from '../../contract/guide/escapeHtml.ts'
import { absoluteSiteUrl } from '../head/siteOrigin.ts'
import type { ListedPage } from '../pages.ts'

/** What crawlers read, by path. */
export function crawlerFiles(pages: readonly ListedPage[]): Record<string, string> {
  const siteMaps = {
    '/sitemap.xml': siteMap(pages.filter(({ name }) => name.kind !== 'blog')),
    '/blog/sitemap.xml': siteMap(pages.filter(({ name }) => name.kind === 'blog')),
  }
  return { ...siteMaps, '/robots.txt': robots(Object.keys(siteMaps)) }
}

/** Share links and invitations are not disallowed: a crawler must read them to see their "noindex". */
function robots(siteMaps: readonly string[]): string {
  const maps = siteMaps.map((path) => `Sitemap: ${absoluteSiteUrl(path)}\n`)
  return `User-agent: *\nAllow: /\nDisallow: /demo\n\n${maps.join('')}`
}

function siteMap(pages: readonly ListedPage[]): string {
  const entries = pages.map(
    ({ path, priority }) =>
      `  <url><loc>${escapeHtml(absoluteSiteUrl(path))}</loc><priority>${priority.toFixed(1)}</priority></url>\n`,
  )
  return `<?xml version="1.0" encoding="UTF-8"?>
<urlset xmlns="http://www.sitemaps.org/schemas/sitemap/0.9">
${entries.join('')}</urlset>
`
}
