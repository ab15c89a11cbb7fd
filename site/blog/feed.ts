import { escapeHtml } from '../../contract/guide/escapeHtml.ts'
import { absoluteSiteUrl } from '../head/siteOrigin.ts'
import {
  BLOG_DESCRIPTION,
  BLOG_FEED_PATH,
  BLOG_NAME,
  BLOG_PATH,
  type BlogPost,
  blogPostPath,
} from './posts.ts'

/** RSS 2.0. */
export function blogFeed(posts: readonly BlogPost[]): string {
  return `<?xml version="1.0" encoding="UTF-8"?>
<rss version="2.0" xmlns:atom="http://www.w3.org/2005/Atom">
<channel>
  <title>${BLOG_NAME}</title>
  <link>${address(BLOG_PATH)}</link>
  <description>${BLOG_DESCRIPTION}</description>
  <language>ko</language>
  <atom:link href="${address(BLOG_FEED_PATH)}" rel="self" type="application/rss+xml"/>
${posts.map(item).join('')}</channel>
</rss>
`
}

function item(post: BlogPost): string {
  const link = address(blogPostPath(post))
  // Readers take a description for HTML, so it is escaped once more.
  return `  <item>
    <title>${escapeHtml(post.title)}</title>
    <link>${link}</link>
    <guid>${link}</guid>
    <description>${escapeHtml(escapeHtml(post.description))}</description>
    <category>${escapeHtml(post.category)}</category>
    <pubDate>${new Date(post.publishedAt).toUTCString()}</pubDate>
  </item>
`
}

function address(path: string): string {
  return escapeHtml(absoluteSiteUrl(path))
}
