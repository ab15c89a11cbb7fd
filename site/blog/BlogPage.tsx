import { DEMO_PATH, SECURITY_PAGE_PATH } from '../../contract/routes/paths.ts'
import { Breadcrumb } from '../frame/Breadcrumb.tsx'
import { SiteFooter } from '../frame/SiteFooter.tsx'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import { Post } from './Post.tsx'
import { PostRow } from './PostRow.tsx'
import {
  BLOG_DESCRIPTION,
  BLOG_FEED_PATH,
  BLOG_PATH,
  BLOG_SUBJECT,
  type BlogPost,
  listPublishedPosts,
} from './posts.ts'
import './BlogPage.css'

interface BlogPageProps {
  /** Null for the list. */
  readonly slug: string | null
  /** The published ones, newest first. */
  readonly posts?: readonly BlogPost[]
}

const HEADER_LINKS = [
  { href: '/#for-whom', label: '이런 팀에게' },
  { href: '/#features', label: '기능' },
  { href: '/#download', label: '앱 다운로드' },
  { href: '/#contact', label: '메일 문의' },
  { href: BLOG_PATH, label: '블로그', isCurrent: true },
]

const FOOTER_LINKS = [
  { href: BLOG_PATH, label: '블로그' },
  { href: SECURITY_PAGE_PATH, label: '보안 안내' },
  { href: '/legal/terms', label: '이용약관' },
  { href: '/legal/privacy', label: '개인정보처리방침' },
  { href: BLOG_FEED_PATH, label: 'RSS' },
]

const HOME = { href: '/', label: '쿼베인 홈' }

const TAGLINE = (
  <>
    API 문서 작성부터 배포, 공유,
    <br />
    자동 업데이트까지 하나로.
  </>
)

/** Is written without a script: nothing in it may need one. */
export function BlogPage({ slug, posts = listPublishedPosts(new Date()) }: BlogPageProps) {
  const post = posts.find((one) => one.slug === slug)
  return (
    <SitePage
      className="qv-blog"
      mainId="blog-main"
      header={
        <SiteHeader kind="blog" label="주요 메뉴" links={HEADER_LINKS} home={HOME}>
          <a className="qv-button qv-button-sm" href={DEMO_PATH}>
            데모 보기
          </a>
        </SiteHeader>
      }
      footer={<SiteFooter label="하단 메뉴" links={FOOTER_LINKS} tagline={TAGLINE} />}
    >
      {slug === null && <PostList posts={posts} />}
      {slug !== null && (post ? <Post post={post} posts={posts} /> : <MissingPost />)}
    </SitePage>
  )
}

function PostList({ posts }: { readonly posts: readonly BlogPost[] }) {
  return (
    <>
      <Breadcrumb current="블로그" />
      <div className="qv-shell">
        <header className="qv-heading qv-list-head">
          <h1>블로그</h1>
          <p className="qv-lead">{BLOG_DESCRIPTION}</p>
        </header>
        <section className="qv-posts" aria-label="블로그 글 목록">
          <div className="qv-posts-bar">
            <strong>
              전체 글 <span>{posts.length}</span>
            </strong>
            <span>{BLOG_SUBJECT}</span>
          </div>
          {posts.map((post) => (
            <PostRow key={post.id} post={post} />
          ))}
          {posts.length === 0 && <p className="qv-lead">첫 가이드를 준비하고 있습니다.</p>}
        </section>
      </div>
    </>
  )
}

function MissingPost() {
  return (
    <div className="qv-shell qv-section qv-heading qv-missing-post">
      <p className="qv-eyebrow">404</p>
      <h1>글을 찾을 수 없습니다.</h1>
      <p className="qv-lead">주소를 확인하거나 다른 실무 가이드를 살펴보세요.</p>
      <a className="qv-button" href={BLOG_PATH}>
        블로그 목록 보기
      </a>
    </div>
  )
}
