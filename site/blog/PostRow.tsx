import { ArrowUpRight } from 'lucide-react'
import { type BlogPost, blogPostPath, formatBlogDate } from './posts.ts'

export function PostRow({ post }: { readonly post: BlogPost }) {
  return (
    <article className="qv-post">
      <a href={blogPostPath(post)}>
        <div>
          <span className="qv-post-category">{post.category}</span>
          <h2>{post.title}</h2>
          <p>{post.description}</p>
        </div>
        <div className="qv-post-date">
          <time dateTime={post.publishedAt}>{formatBlogDate(post.publishedAt)}</time>
          <ArrowUpRight />
        </div>
      </a>
    </article>
  )
}
