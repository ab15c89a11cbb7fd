import { DEFAULT_SITE_NAME, type PageHead } from '../head/pageHead.ts'
import { jsonLd } from '../head/records.ts'
import { absoluteSiteUrl } from '../head/siteOrigin.ts'
import {
  BLOG_DESCRIPTION,
  BLOG_NAME,
  BLOG_PATH,
  BLOG_SUBJECT,
  type BlogPost,
  blogPostPath,
  listPublishedPosts,
} from './posts.ts'

const LISTED = 'index, follow, max-image-preview:large'

/** Without a slug: the head of the list. */
export function blogHead(slug: string | null, posts = listPublishedPosts(new Date())): PageHead {
  const post = posts.find((one) => one.slug === slug)
  if (post) return postHead(post)
  const blog = {
    description: BLOG_DESCRIPTION,
    structuredData: jsonLd('Blog', {
      name: BLOG_NAME,
      description: BLOG_DESCRIPTION,
      url: absoluteSiteUrl(BLOG_PATH),
      inLanguage: 'ko-KR',
    }),
  }
  return slug === null
    ? { ...blog, title: `${BLOG_NAME} | ${BLOG_SUBJECT}`, canonicalPath: BLOG_PATH, robots: LISTED }
    : { ...blog, title: `글을 찾을 수 없습니다 | ${DEFAULT_SITE_NAME}`, robots: 'noindex, follow' }
}

function postHead(post: BlogPost): PageHead {
  const path = blogPostPath(post)
  const url = absoluteSiteUrl(path)
  return {
    title: `${post.title} | ${BLOG_NAME}`,
    description: post.description || BLOG_DESCRIPTION,
    canonicalPath: path,
    robots: LISTED,
    ogType: 'article',
    structuredData: jsonLd('BlogPosting', {
      headline: post.title,
      description: post.description,
      mainEntityOfPage: url,
      url,
      datePublished: post.publishedAt,
      dateModified: post.updatedAt,
      author: organization(post.author),
      publisher: organization(DEFAULT_SITE_NAME),
      inLanguage: 'ko-KR',
    }),
  }
}

function organization(name: string) {
  return { '@type': 'Organization', name, url: absoluteSiteUrl() }
}
