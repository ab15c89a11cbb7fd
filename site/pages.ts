import { GUIDE_ARTICLE_IDS, LEGAL_DOCUMENT_IDS, TOPIC_PAGE_IDS } from '../contract/routes/paths.ts'
import { listPublishedPosts } from './blog/posts.ts'
import { pathOf, type SitePageName } from './pageNames.ts'

export interface ListedPage {
  readonly name: SitePageName
  readonly path: string
  /** For the site maps, from 0 to 1. */
  readonly priority: number
}

/**
 * Every public address. The written pages, the site maps and the tests all come from here. The build draws each page
 * in Node.js first: without a window, without storage, and not at the time of the visit.
 */
export function listSitePages(now: Date): ListedPage[] {
  return [
    listed({ kind: 'home', language: 'ko' }, 1),
    listed({ kind: 'home', language: 'en' }, 0.9),
    ...TOPIC_PAGE_IDS.map((id) => listed({ kind: 'topic', id }, 0.8)),
    ...GUIDE_ARTICLE_IDS.map((id) => listed({ kind: 'guide', id }, 0.7)),
    listed({ kind: 'git-guide' }, 0.7),
    listed({ kind: 'security' }, 0.6),
    listed({ kind: 'json-formatter' }, 0.6),
    listed({ kind: 'sql-formatter' }, 0.6),
    ...LEGAL_DOCUMENT_IDS.map((id) => listed({ kind: 'legal', id }, 0.3)),
    listed({ kind: 'blog', slug: null }, 0.7),
    ...listPublishedPosts(now).map(({ slug }) => listed({ kind: 'blog', slug }, 0.6)),
  ]
}

function listed(name: SitePageName, priority: number): ListedPage {
  return { name, path: pathOf(name), priority }
}
