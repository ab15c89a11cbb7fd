import { DISPLAY_TIME_ZONE } from '../../ui/core/display/dates.ts'
import { pathOf } from '../pageNames.ts'

export const BLOG_NAME = '쿼베인 블로그'
export const BLOG_SUBJECT = 'API 문서 실무 가이드'
export const BLOG_DESCRIPTION =
  'API 명세서 작성부터 변경 검토와 외부 공유까지, 개발팀의 문서 업무에 바로 적용할 수 있는 가이드입니다.'
export const BLOG_PATH = pathOf({ kind: 'blog', slug: null })
export const BLOG_FEED_PATH = `${BLOG_PATH}feed.xml`

/** One file `content/blog/<slug>.json`. Its times are ISO 8601, with a zone. */
export interface BlogPost {
  readonly id: string
  readonly slug: string
  readonly title: string
  readonly description: string
  readonly category: string
  readonly author: string
  /** Anything but "published" hides the post. */
  readonly status: string
  readonly publishedAt: string
  readonly updatedAt: string
  readonly overview?: BlogPostOverview
  /** In the grammar of `markdown.ts`. */
  readonly body: string
}

export interface BlogPostOverview {
  readonly title: string
  readonly items: readonly { readonly title: string; readonly description: string }[]
}

const BLOG_POSTS: readonly BlogPost[] = Object.values(
  import.meta.glob<BlogPost>('../content/blog/*.json', { eager: true, import: 'default' }),
)

const CHARACTERS_PER_MINUTE = 700
const LONG_DATE = new Intl.DateTimeFormat('ko-KR', {
  dateStyle: 'long',
  timeZone: DISPLAY_TIME_ZONE,
})

/** Newest first. The build writes the pages, so a post appears with the first one after its time. */
export function listPublishedPosts(now: Date, posts = BLOG_POSTS): BlogPost[] {
  const instantOf = (post: BlogPost) => Date.parse(post.publishedAt)
  return posts
    .filter((post) => post.status === 'published' && instantOf(post) <= now.getTime())
    .sort((one, other) => instantOf(other) - instantOf(one))
}

export function blogPostPath({ slug }: BlogPost): string {
  return pathOf({ kind: 'blog', slug })
}

/** "2026년 11월 2일" */
export function formatBlogDate(time: string): string {
  return LONG_DATE.format(new Date(time))
}

export function readingMinutes({ body }: BlogPost): number {
  return Math.max(1, Math.ceil(body.length / CHARACTERS_PER_MINUTE))
}
