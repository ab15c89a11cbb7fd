import type { PageHead } from '../head/pageHead.ts'

/** Without a slug: the head of the list. */
export function blogHead(slug: string | null): PageHead {
  if (slug) return { title: '블로그', robots: 'noindex, follow' }
  return { title: '블로그', description: 'API 문서 실무 가이드', canonicalPath: '/blog/' }
}
