import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { BlogPage } from './BlogPage.tsx'
import { blogHead } from './blogHead.ts'
import { blogFeed } from './feed.ts'
import { BLOG_DESCRIPTION, type BlogPost, listPublishedPosts } from './posts.ts'

afterEach(cleanup)

const NOW = new Date('2026-12-01T00:00:00Z')

function aPost(slug: string, changes: Partial<BlogPost> = {}): BlogPost {
  const time = '2026-11-01T15:00:00Z'
  const texts = { title: slug, description: '', category: '기초', author: '팀', body: '' }
  return {
    id: slug,
    slug,
    status: 'published',
    publishedAt: time,
    updatedAt: time,
    ...texts,
    ...changes,
  }
}

const slugsOf = (posts: readonly BlogPost[]) => posts.map(({ slug }) => slug)
const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map((element) => element.textContent)

it('lists what is published by now, by instant and whatever its zone', () => {
  const posts = [
    aPost('seoul', { publishedAt: '2026-11-03T00:30:00+09:00' }),
    aPost('london', { publishedAt: '2026-11-02T20:00:00Z' }),
    aPost('now', { publishedAt: NOW.toISOString() }),
    aPost('in-a-minute', { publishedAt: '2026-12-01T00:01:00Z' }),
    aPost('draft', { status: 'draft' }),
    aPost('no-time', { publishedAt: '' }),
  ]
  expect(slugsOf(listPublishedPosts(NOW, posts))).toEqual(['now', 'london', 'seoul'])
})

it('finds the posts of the content folder', () => {
  expect(slugsOf(listPublishedPosts(NOW))).toEqual([
    'what-is-api',
    'api-tools-guide',
    'api-specification-template',
  ])
})

it.each([
  [{ updatedAt: '2026-11-02T14:59:00Z' }, ['약 1분 읽기']],
  [{ updatedAt: '2026-11-02T15:00:00Z' }, ['수정 2026년 11월 3일', '약 1분 읽기']],
  [{ body: '가'.repeat(700) }, ['약 1분 읽기']],
  [{ body: '가'.repeat(701) }, ['약 2분 읽기']],
])('the byline goes by the day in Seoul and the length, case %#', (changes, end) => {
  render(<BlogPage slug="a" posts={[aPost('a', changes)]} />)
  expect(textsOf('.qv-facts > *')).toEqual(['팀', '2026년 11월 2일', ...end])
})

it.each([
  ['b', []],
  ['abcde', ['a', 'c', 'd']],
])('among the posts %s, post b recommends %j', (slugs, related) => {
  render(<BlogPage slug="b" posts={[...slugs].map((slug) => aPost(slug))} />)
  expect(textsOf('.qv-related article h2')).toEqual(related)
  expect(screen.queryByText('함께 읽어보세요') !== null).toBe(related.length > 0)
})

it('a post that is not there says so, and asks not to be listed', () => {
  const posts = [aPost('a')]
  render(<BlogPage slug="b" posts={posts} />)
  expect(textsOf('h1')).toEqual(['글을 찾을 수 없습니다.'])
  expect(blogHead('b', posts).robots).toBe('noindex, follow')
  expect(blogHead('b', posts).canonicalPath).toBeUndefined()
  expect(blogHead('a', posts)).toMatchObject({
    title: 'a | 쿼베인 블로그',
    description: BLOG_DESCRIPTION,
    canonicalPath: '/blog/a/',
    structuredData: { '@type': 'BlogPosting', description: '' },
  })
})

it('an empty list says that the first post is coming', () => {
  render(<BlogPage slug={null} posts={[]} />)
  expect(textsOf('.qv-posts strong, .qv-posts > p')).toEqual([
    '전체 글 0',
    '첫 가이드를 준비하고 있습니다.',
  ])
})

it('the feed stays XML whatever a post says', () => {
  const post = aPost('a', { title: 'A & <B>', description: '<b>', category: 'Q&A' })
  const feed = new DOMParser().parseFromString(blogFeed([post]), 'application/xml')
  const item = [...feed.querySelectorAll('item > *')].map((member) => member.textContent)
  const link = `${location.origin}/blog/a/`
  expect(item).toEqual(['A & <B>', link, link, '&lt;b&gt;', 'Q&A', 'Sun, 01 Nov 2026 15:00:00 GMT'])
})
