import { createElement, StrictMode } from 'react'
import { renderToString } from 'react-dom/server'
import { blogFeed } from '../blog/feed.ts'
import { BLOG_FEED_PATH, listPublishedPosts } from '../blog/posts.ts'
import { headHtml } from '../head/headHtml.ts'
import { pageHead } from '../head/routeHead.ts'
import { loadSiteTexts } from '../language/siteTranslator.ts'
import { loadPage } from '../loadPage.tsx'
import type { ContentPageName, SitePageName } from '../pageNames.ts'
import { listSitePages } from '../pages.ts'
import { crawlerFiles } from './crawlerFiles.ts'
import { LateScriptNotice } from './LateScriptNotice.tsx'

/** The built interface, as `scripts/site.ts` hands it over. */
interface Bundle {
  readonly emptyPage: string
  /** The addresses of the scripts and styles that a source file needs. */
  readonly filesOf: (source: string) => string[]
}

const TAKE_OVER = 'ui/root/takeOverWrittenPage.tsx'
const FORMATTER_FRAME = 'site/tools/FormatterFrame.tsx'

/** What a page loads at once. Those with nothing to press get only the styles of it. */
const PAGE_SOURCES: Record<SitePageName['kind'], { sources: string[]; hasScript: boolean }> = {
  home: { sources: ['site/home/HomePage.tsx', TAKE_OVER], hasScript: true },
  topic: { sources: ['site/topics/TopicPage.tsx', TAKE_OVER], hasScript: true },
  guide: { sources: ['site/guides/GuideArticlePage.tsx', TAKE_OVER], hasScript: true },
  blog: { sources: ['site/blog/BlogPage.tsx'], hasScript: false },
  legal: { sources: ['site/legal/LegalDocumentPage.tsx'], hasScript: false },
  security: { sources: ['site/security/SecurityPage.tsx'], hasScript: false },
  'git-guide': { sources: ['site/gitGuide/GitIntegrationGuidePage.tsx'], hasScript: false },
  'json-formatter': {
    sources: [FORMATTER_FRAME, 'ui/tools/formatters/pages/JsonFormatterPage.tsx'],
    hasScript: true,
  },
  'sql-formatter': {
    sources: [FORMATTER_FRAME, 'ui/tools/formatters/pages/SqlFormatterPage.tsx'],
    hasScript: true,
  },
}

/** The text of every file of dist/site, by its path. Runs in the build, never in a browser. */
export async function listSiteFiles(bundle: Bundle): Promise<Map<string, string>> {
  const now = new Date()
  const pages = listSitePages(now)
  const files = new Map(Object.entries(crawlerFiles(pages)))
  files.set(BLOG_FEED_PATH, blogFeed(listPublishedPosts(now)))
  for (const { name, path } of pages) {
    files.set(`${path}/index.html`, await pageHtml(name, bundle))
  }
  // The backend answers with it for every post that is not there.
  files.set('/blog/404.html', await pageHtml({ kind: 'blog', slug: '404' }, bundle))
  // The backend answers with them for links, with the second for those that open without a password.
  const linkPage = await linkPageHtml(bundle)
  files.set('/public/index.html', linkPage)
  files.set(
    '/public/open.html',
    withFiles(linkPage, bundle.filesOf('site/shareLink/LinkBrowser.tsx')),
  )
  return files
}

async function linkPageHtml({ emptyPage }: Bundle): Promise<string> {
  await loadSiteTexts('en')
  const notice = renderToString(createElement(LateScriptNotice))
  const html = replaceOnce(emptyPage, /<div id="root">/, `<div id="root">${notice}`)
  // Else the notice waits for this script, too. Fetched first, it comes before the styles, which the first painting awaits.
  return replaceOnce(
    html,
    /<script src="\/theme\.js"/,
    '<script async fetchpriority="high" src="/theme.js"',
  )
}

async function pageHtml(page: SitePageName, { emptyPage, filesOf }: Bundle): Promise<string> {
  const head = pageHead(page)
  let html = replaceOnce(emptyPage, /<title>.*?<meta name="robots"[^>]*>/s, headHtml(head))
  html = replaceOnce(html, /<html lang="ko"/, `<html lang="${head.language ?? 'ko'}"`)

  const { sources, hasScript } = PAGE_SOURCES[page.kind]
  html = withFiles(html, sources.flatMap(filesOf))
  if (page.kind === 'home' && page.language === 'ko') {
    html = replaceOnce(
      html,
      /<\/head>/,
      '<script defer src="/blog-navigation.js"></script>\n</head>',
    )
  }
  if (!hasScript) {
    html = html.replace(/<script [^>]*src=[^>]*><\/script>|<link rel="modulepreload"[^>]*>/g, '')
  }
  if (!isContentPage(page)) return html
  html = replaceOnce(html, /<html/, '<html data-always-light')
  const content = await loadPage(page, async () => {})
  // Drawn as `takeOverWrittenPage` does it, an empty place for each neighbour: React makes the ids of fields from places.
  const text = renderToString(createElement(StrictMode, null, content, null, null))
  return replaceOnce(html, /<div id="root">/, `<div id="root" data-written>${text}`)
}

/** A formatter is nothing without its script: only its head is written. */
function isContentPage(page: SitePageName): page is ContentPageName {
  return page.kind !== 'json-formatter' && page.kind !== 'sql-formatter'
}

/** The page that also asks for these scripts and styles at once. */
function withFiles(html: string, files: readonly string[]): string {
  const needed = [...new Set(files)].filter((file) => !html.includes(file))
  return replaceOnce(html, /<\/head>/, `${needed.map(linkTo).join('\n')}\n</head>`)
}

function linkTo(file: string): string {
  return `<link rel="${file.endsWith('.css') ? 'stylesheet' : 'modulepreload'}" crossorigin href="${file}">`
}

function replaceOnce(html: string, place: RegExp, text: string): string {
  if (!place.test(html)) throw new Error(`ui/index.html has no ${place}`)
  // As a function: a "$" in the text means nothing.
  return html.replace(place, () => text)
}
