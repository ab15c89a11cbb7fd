// biome-ignore-all lint/security/noDangerouslySetInnerHtml: markdown.ts escapes every text
import { ArrowLeft, ArrowUpRight, Plus } from 'lucide-react'
import { DEMO_PATH } from '../../contract/routes/paths.ts'
import { ArticlePage, Contents } from '../frame/ArticlePage.tsx'
import { Breadcrumb } from '../frame/Breadcrumb.tsx'
import { PlaceNumber } from '../frame/PlaceNumber.tsx'
import { blogMarkdownToHtml, listHeadings } from './markdown.ts'
import { PostRow } from './PostRow.tsx'
import {
  BLOG_PATH,
  type BlogPost,
  type BlogPostOverview,
  formatBlogDate,
  readingMinutes,
} from './posts.ts'
import '../frame/ArticlePage.css'

interface PostProps {
  readonly post: BlogPost
  /** All published ones, newest first. */
  readonly posts: readonly BlogPost[]
}

const RELATED_POSTS = 3

export function Post({ post, posts }: PostProps) {
  const body = blogMarkdownToHtml(post.body)
  const entries = listHeadings(body).map(({ id, html }) => ({
    id,
    label: <span dangerouslySetInnerHTML={{ __html: html }} />,
  }))
  const related = posts.filter(({ id }) => id !== post.id).slice(0, RELATED_POSTS)
  return (
    <>
      <Breadcrumb parents={[{ href: BLOG_PATH, label: '블로그' }]} current={post.category} />
      <ArticlePage
        head={<Head post={post} />}
        contents={
          <Contents
            title="이 글의 내용"
            label="글 목차"
            entries={entries}
            className="is-wide-only"
          />
        }
      >
        <details className="qv-mobile-contents">
          <summary>
            목차 보기
            <Plus />
          </summary>
          <nav aria-label="모바일 글 목차">
            {entries.map(({ id, label }) => (
              <a key={id} href={`#${id}`}>
                {label}
              </a>
            ))}
          </nav>
        </details>
        {post.overview && <Overview overview={post.overview} />}
        <article className="qv-prose" dangerouslySetInnerHTML={{ __html: body }} />
        <aside className="qv-author">
          <strong>{post.author}</strong>
          <p>API 문서 작성과 변경 검토, 배포·공유를 연결하는 쿼베인을 만듭니다.</p>
          <a className="qv-link" href="/">
            제품 알아보기
            <ArrowUpRight />
          </a>
        </aside>
        <a className="qv-link qv-back" href={BLOG_PATH}>
          <ArrowLeft />
          모든 글 보기
        </a>
      </ArticlePage>
      {related.length > 0 && (
        <section className="qv-shell qv-related">
          <h2>함께 읽어보세요</h2>
          {related.map((other) => (
            <PostRow key={other.id} post={other} />
          ))}
        </section>
      )}
      <DemoCall />
    </>
  )
}

function Head({ post }: { readonly post: BlogPost }) {
  const published = formatBlogDate(post.publishedAt)
  const updated = formatBlogDate(post.updatedAt)
  return (
    <>
      <p className="qv-eyebrow is-words">{post.category}</p>
      <h1>{post.title}</h1>
      <p className="qv-article-lead">{post.description}</p>
      <div className="qv-facts">
        <span>{post.author}</span>
        <time dateTime={post.publishedAt}>{published}</time>
        {updated !== published && <span>{`수정 ${updated}`}</span>}
        <span>{`약 ${readingMinutes(post)}분 읽기`}</span>
      </div>
    </>
  )
}

function Overview({ overview }: { readonly overview: BlogPostOverview }) {
  return (
    <section className="qv-overview" aria-label={overview.title}>
      <p>{overview.title}</p>
      <ul>
        {overview.items.map(({ title, description }, index) => (
          <li key={title}>
            <PlaceNumber index={index} />
            <strong>{title}</strong>
            <p>{description}</p>
          </li>
        ))}
      </ul>
    </section>
  )
}

function DemoCall() {
  return (
    <aside className="qv-section is-band qv-call-band">
      <div className="qv-shell qv-call">
        <div>
          <p className="qv-eyebrow">FROM GUIDE TO WORKFLOW</p>
          <h2>팀의 API 문서 업무에 적용해 보세요.</h2>
          <p>쿼베인의 작성·검토·배포·공유 흐름을 예시 데이터로 확인하세요.</p>
        </div>
        <a
          className="qv-button qv-button-accent"
          href={DEMO_PATH}
          data-analytics="blog-demo-article"
        >
          웹 데모 보기
          <ArrowUpRight />
        </a>
      </div>
    </aside>
  )
}
