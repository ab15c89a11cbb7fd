import { renderToString } from 'react-dom/server'
import { headHtml } from '../head/headHtml.ts'
import { pageHead } from '../head/routeHead.ts'
import { loadPage } from '../loadPage.tsx'
import type { ContentPageName, SitePageName } from '../pageNames.ts'
import { listSitePages } from '../pages.ts'
import { crawlerFiles } from './crawlerFiles.ts'

/** The built interface, as `scripts/site.ts` hands it over. */
interface Bundle {
  readonly emptyPage: string
  /** The addresses of the scripts and styles that a source file needs. */
  readonly filesOf: (source: string) => string[]
}

/** Pages with nothing to press get no script at all. */
const PAGE_SOURCES: Record<ContentPageName['kind'], { source: string; hasScript: boolean }> = {
  home: { source: 'site/home/HomePage.tsx', hasScript: true },
  topic: { source: 'site/topics/TopicPage.tsx', hasScript: true },
  guide: { source: 'site/guides/GuideArticlePage.tsx', hasScript: true },
  blog: { source: 'site/blog/BlogPage.tsx', hasScript: false },
  legal: { source: 'site/legal/LegalDocumentPage.tsx', hasScript: false },
  security: { source: 'site/security/SecurityPage.tsx', hasScript: false },
  'git-guide': { source: 'site/gitGuide/GitIntegrationGuidePage.tsx', hasScript: false },
}

const TAKE_OVER_SOURCE = 'ui/root/takeOverWrittenPage.tsx'

/** The text of every file of dist/site, by its path. Runs in the build, never in a browser. */
export async function listSiteFiles(bundle: Bundle): Promise<Map<string, string>> {
  const pages = listSitePages(new Date())
  const files = new Map(Object.entries(crawlerFiles(pages)))
  for (const { name, path } of pages) {
    files.set(`${path}/index.html`, await pageHtml(name, bundle))
  }
  // The backend answers with it for every post that is not there.
  files.set('/blog/404.html', await pageHtml({ kind: 'blog', slug: '404' }, bundle))
  return files
}

async function pageHtml(page: SitePageName, { emptyPage, filesOf }: Bundle): Promise<string> {
  const head = pageHead(page)
  let html = replaceOnce(emptyPage, /<title>.*?<meta name="robots"[^>]*>/s, headHtml(head))
  html = replaceOnce(html, /<html lang="ko"/, `<html lang="${head.language ?? 'ko'}"`)
  // A formatter is nothing without its script.
  if (!isContentPage(page)) return html

  const { source, hasScript } = PAGE_SOURCES[page.kind]
  const needed = new Set([...filesOf(source), ...(hasScript ? filesOf(TAKE_OVER_SOURCE) : [])])
  const links = [...needed].filter((file) => !emptyPage.includes(file)).map(linkTo)
  html = replaceOnce(html, /<\/head>/, `${links.join('\n')}\n</head>`)
  if (!hasScript) {
    html = html.replace(/<script [^>]*src=[^>]*><\/script>|<link rel="modulepreload"[^>]*>/g, '')
  }
  const text = renderToString(await loadPage(page, async () => {}))
  return replaceOnce(html, /<div id="root">/, `<div id="root" data-written>${text}`)
}

function isContentPage(page: SitePageName): page is ContentPageName {
  return page.kind in PAGE_SOURCES
}

function linkTo(file: string): string {
  return `<link rel="${file.endsWith('.css') ? 'stylesheet' : 'modulepreload'}" crossorigin href="${file}">`
}

function replaceOnce(html: string, place: RegExp, text: string): string {
  if (!place.test(html)) throw new Error(`ui/index.html has no ${place}`)
  // As a function: a "$" in the text means nothing.
  return html.replace(place, () => text)
}
