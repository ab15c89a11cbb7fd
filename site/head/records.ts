import { GUIDE_ARTICLES, type GuideArticle } from '../content/guides/index.ts'
import { KOREAN_HOME_DESCRIPTION } from '../content/heads.ts'
import { LANDING_PAGES, type LandingPage } from '../content/topics/index.ts'
import { pathOf } from '../pageNames.ts'
import { DEFAULT_SHARE_IMAGE_PATH, DEFAULT_SITE_NAME } from './pageHead.ts'
import { absoluteSiteUrl } from './siteOrigin.ts'

/** Structured data for search engines: the records that several pages share. */

const MAIN_PUBLIC_PAGES: readonly { readonly title: string; readonly path: string }[] = [
  ...GUIDE_ARTICLES,
  ...LANDING_PAGES,
  { title: '보안·고객 데이터 보호', path: pathOf({ kind: 'security' }) },
  { title: 'Git 문서 동기화 원리와 연동 방법', path: pathOf({ kind: 'git-guide' }) },
  { title: 'JSON Formatter / Validator', path: pathOf({ kind: 'json-formatter' }) },
  { title: 'SQL Formatter / Beautifier', path: pathOf({ kind: 'sql-formatter' }) },
]

const OPERATING_SYSTEMS = 'Web, macOS, Windows'

export function jsonLd<Members extends object>(type: string, members: Members) {
  return { '@context': 'https://schema.org', '@type': type, ...members }
}

/**
 * Worked out on each call, because the origin depends on the location at that moment.
 */
export const websiteReference = () => ({ '@id': absoluteSiteUrl('/#website') })
export const organizationReference = () => ({ '@id': absoluteSiteUrl('/#organization') })

export function buildWebSiteJsonLd() {
  return jsonLd('WebSite', {
    ...websiteReference(),
    name: DEFAULT_SITE_NAME,
    alternateName: 'Quorvane',
    url: absoluteSiteUrl(),
    description: KOREAN_HOME_DESCRIPTION,
    inLanguage: 'ko-KR',
    publisher: organizationReference(),
    hasPart: MAIN_PUBLIC_PAGES.map(({ title, path }) => ({
      '@type': 'WebPage',
      name: title,
      url: absoluteSiteUrl(path),
    })),
  })
}

export function buildOrganizationJsonLd() {
  return jsonLd('Organization', {
    ...organizationReference(),
    name: DEFAULT_SITE_NAME,
    alternateName: 'Quorvane',
    url: absoluteSiteUrl(),
    logo: absoluteSiteUrl(DEFAULT_SHARE_IMAGE_PATH),
  })
}

export function buildSoftwareApplicationJsonLd() {
  return jsonLd('SoftwareApplication', {
    name: DEFAULT_SITE_NAME,
    applicationCategory: 'BusinessApplication',
    operatingSystem: OPERATING_SYSTEMS,
    description: KOREAN_HOME_DESCRIPTION,
    url: absoluteSiteUrl(),
  })
}

export function buildTopicSoftwareApplicationJsonLd({ id, path, metaDescription }: LandingPage) {
  if (id !== 'api-document-writing') return buildSoftwareApplicationJsonLd()
  return jsonLd('SoftwareApplication', {
    '@id': absoluteSiteUrl(`${path}#softwareapplication`),
    name: '쿼베인 API 문서 작성 툴',
    alternateName: ['Quorvane', 'API 문서 작성 도구'],
    applicationCategory: 'DeveloperApplication',
    operatingSystem: OPERATING_SYSTEMS,
    description: metaDescription,
    url: absoluteSiteUrl(path),
    featureList: [
      'API 문서 작성',
      'OpenAPI 가져오기',
      '요청·응답 필드 정리',
      '변경 검토',
      '배포본 관리',
      '공개 링크 공유',
    ],
  })
}

/**
 * Positions count from 1 while the index counts from 0, so the entry at index 0 gets position 1.
 * The order is that of MAIN_PUBLIC_PAGES, with guides before topics and the fixed pages last.
 */
export function buildMainPagesItemListJsonLd() {
  return jsonLd('ItemList', {
    name: '쿼베인 주요 공개 페이지',
    itemListElement: MAIN_PUBLIC_PAGES.map(({ title, path }, index) => ({
      '@type': 'ListItem',
      position: index + 1,
      name: title,
      url: absoluteSiteUrl(path),
    })),
  })
}

/**
 * The trail has two steps, the home page and the page itself, however deep the path is.
 */
export function buildBreadcrumbJsonLd(name: string, path: string) {
  return jsonLd('BreadcrumbList', {
    itemListElement: [
      { '@type': 'ListItem', position: 1, name: DEFAULT_SITE_NAME, item: absoluteSiteUrl() },
      { '@type': 'ListItem', position: 2, name, item: absoluteSiteUrl(path) },
    ],
  })
}

/**
 * The author is written out in full and stands alone, while the publisher needs the organization
 * record beside it. updatedAt goes out unchanged, so it has to be a date in a form that schema.org
 * accepts.
 */
export function buildGuideArticleJsonLd({ title, description, path, updatedAt }: GuideArticle) {
  return jsonLd('TechArticle', {
    '@id': absoluteSiteUrl(`${path}#article`),
    headline: title,
    description,
    url: absoluteSiteUrl(path),
    dateModified: updatedAt,
    inLanguage: 'ko-KR',
    author: { '@type': 'Organization', name: DEFAULT_SITE_NAME, url: absoluteSiteUrl() },
    publisher: organizationReference(),
  })
}
