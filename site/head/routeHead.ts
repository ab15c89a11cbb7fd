/*
 * Chooses the title, description, canonical path and structured data for a page of the site from
 * its name. pageHead finds the path and the content and hands both to a builder for that kind of
 * page. Most of the builders finish in koreanHead, which adds what the Korean pages have in
 * common; the home page exists in two languages and puts its head together itself. The result is
 * plain data, which headHtml or setPageHead then turns into elements.
 */
import type { AppLanguage } from '../../contract/desktop.ts'
import { blogHead } from '../blog/blogHead.ts'
import { FORMATTERS, type Formatter } from '../content/formatters.ts'
import { GUIDE_ARTICLES_BY_ID, type GuideArticle } from '../content/guides/index.ts'
import { GIT_GUIDE_HEAD, HOME_HEADS, SECURITY_HEAD } from '../content/heads.ts'
import { LEGAL_DOCUMENTS } from '../content/legal/index.ts'
import type { LegalDocument } from '../content/legal/legalDocument.ts'
import { LANDING_PAGES_BY_ID, type LandingPage } from '../content/topics/index.ts'
import { pathOf, type SitePageName } from '../pageNames.ts'
import { DEFAULT_SITE_NAME, type PageHead } from './pageHead.ts'
import {
  buildBreadcrumbJsonLd,
  buildGuideArticleJsonLd,
  buildMainPagesItemListJsonLd,
  buildOrganizationJsonLd,
  buildSoftwareApplicationJsonLd,
  buildTopicSoftwareApplicationJsonLd,
  buildWebSiteJsonLd,
  jsonLd,
  organizationReference,
  websiteReference,
} from './records.ts'
import { absoluteSiteUrl } from './siteOrigin.ts'

/** The head of a page that search engines may list. */
export function pageHead(page: SitePageName): PageHead {
  const path = pathOf(page)
  // There is no default case, so under strict null checks the compiler reports a new kind of page
  // that has no head yet.
  switch (page.kind) {
    case 'home':
      return homeHead(page.language, path)
    case 'topic':
      return topicHead(LANDING_PAGES_BY_ID[page.id])
    case 'guide':
      return guideHead(GUIDE_ARTICLES_BY_ID[page.id])
    case 'legal':
      return legalHead(LEGAL_DOCUMENTS[page.id], path)
    case 'blog':
      // The language comes before the spread, so a language in the blog's own head wins over 'ko'.
      // koreanHead takes no part here, which leaves the canonical path and any records to
      // blogHead.
      return { language: 'ko', ...blogHead(page.slug) }
    case 'security':
      return securityHead(path)
    case 'git-guide':
      return gitGuideHead(path)
    case 'json-formatter':
    case 'sql-formatter':
      // The kind itself is the key, so FORMATTERS needs an entry under each of these two names.
      return formatterHead(FORMATTERS[page.kind], path)
  }
}

/**
 * Both versions list the same three alternates, themselves included, because hreflang links count
 * only when the pages point to each other. x-default sends readers of other languages to the
 * Korean page. The Korean head carries five records and the English one four, as it leaves out the
 * list of main pages.
 */
function homeHead(language: AppLanguage, path: string): PageHead {
  const { title, description, siteName, inLanguage } = HOME_HEADS[language]
  // The shared application record comes with the site's default name, the Korean description and
  // the root address. Members written after its spread replace these with the texts and the
  // address of this version, so the order matters.
  const url = absoluteSiteUrl(path)
  return {
    title,
    description,
    language,
    siteName,
    canonicalPath: path,
    languageAlternates: [
      { language: 'ko', path: '/' },
      { language: 'en', path: '/en' },
      { language: 'x-default', path: '/' },
    ],
    structuredData: [
      { ...buildWebSiteJsonLd(), name: siteName, inLanguage: ['ko-KR', 'en'] },
      buildOrganizationJsonLd(),
      ...(language === 'ko' ? [buildMainPagesItemListJsonLd()] : []),
      { ...buildSoftwareApplicationJsonLd(), name: siteName, description, url, inLanguage },
      jsonLd('WebPage', { name: title, description, url, inLanguage }),
    ],
  }
}

/**
 * The topic's three titles go to different places: seoTitle to the title element and previews,
 * heroTitle to the record's headline, and title to the record's name and the breadcrumb.
 */
function topicHead(topic: LandingPage): PageHead {
  const { title, seoTitle, heroTitle, metaDescription: description, path } = topic
  return koreanHead({ title: seoTitle, description }, path, [
    webPage(path, { name: title, headline: heroTitle, description }),
    buildBreadcrumbJsonLd(title, path),
    buildTopicSoftwareApplicationJsonLd(topic),
  ])
}

/**
 * Only the page title gets the suffix. A guide called Setup is shown as 'Setup | 쿼베인', while its
 * article record and breadcrumb say Setup.
 */
function guideHead(guide: GuideArticle): PageHead {
  const { title, description, path } = guide
  return koreanHead({ title: `${title} | 쿼베인`, description, ogType: 'article' }, path, [
    buildGuideArticleJsonLd(guide),
    buildBreadcrumbJsonLd(title, path),
  ])
}

/**
 * The subtitle serves as the description. No headline is passed, so webPage names no publisher for
 * these pages.
 */
function legalHead({ title, subtitle: description }: LegalDocument, path: string): PageHead {
  return koreanHead({ title: `${title} | Quorvane`, description, ogType: 'article' }, path, [
    webPage(path, { name: title, description }),
    buildBreadcrumbJsonLd(title, path),
  ])
}

function securityHead(path: string): PageHead {
  const { name, headline, description } = SECURITY_HEAD
  return koreanHead({ title: `${name} | Quorvane`, description }, path, [
    webPage(path, { name, headline, description }),
    buildBreadcrumbJsonLd(name, path),
  ])
}

/**
 * The title goes to the browser, the headline to the article record and the name to the
 * breadcrumb, so a change to one of them leaves the other two as they are.
 */
function gitGuideHead(path: string): PageHead {
  const { title, name, headline, description, updatedAt } = GIT_GUIDE_HEAD
  return koreanHead({ title, description }, path, [
    jsonLd('TechArticle', {
      '@id': absoluteSiteUrl(`${path}#article`),
      headline,
      description,
      url: absoluteSiteUrl(path),
      inLanguage: 'ko-KR',
      dateModified: updatedAt,
      author: { '@type': 'Organization', name: DEFAULT_SITE_NAME },
      publisher: organizationReference(),
    }),
    buildBreadcrumbJsonLd(name, path),
  ])
}

/**
 * The description feeds the meta elements, while the WebPage record takes the summary. The
 * application record and the WebPage record both refer to the website record that koreanHead adds.
 */
function formatterHead(tool: Formatter, path: string): PageHead {
  const { name, description, summary, otherNames, features, questions } = tool
  return koreanHead({ title: `${name} | Quorvane`, description }, path, [
    jsonLd('WebApplication', {
      '@id': absoluteSiteUrl(`${path}#webapplication`),
      name,
      alternateName: otherNames,
      applicationCategory: 'DeveloperApplication',
      operatingSystem: 'Web',
      url: absoluteSiteUrl(path),
      featureList: features,
      offers: { '@type': 'Offer', price: '0', priceCurrency: 'KRW' },
      isPartOf: websiteReference(),
    }),
    webPage(path, { name, description: summary }),
    buildBreadcrumbJsonLd(name, path),
    jsonLd('FAQPage', {
      mainEntity: questions.map(({ question, answer }) => ({
        '@type': 'Question',
        name: question,
        acceptedAnswer: { '@type': 'Answer', text: answer },
      })),
    }),
  ])
}

/**
 * Puts the website and organization records in front, so that isPartOf and publisher references in
 * the page's own records find their targets on the same page. Language, path and records follow
 * the spread and overwrite whatever the given head holds for them.
 */
function koreanHead(head: PageHead, path: string, records: readonly object[]): PageHead {
  return {
    ...head,
    language: 'ko',
    canonicalPath: path,
    structuredData: [buildWebSiteJsonLd(), buildOrganizationJsonLd(), ...records],
  }
}

/** A page with a headline is an article of ours, and names its publisher. */
function webPage(path: string, texts: { name: string; headline?: string; description: string }) {
  // The texts are spread whole, so their keys become the record's member names, and a further key
  // would be published too. A missing or empty headline adds no publisher key.
  return jsonLd('WebPage', {
    '@id': absoluteSiteUrl(`${path}#webpage`),
    ...texts,
    url: absoluteSiteUrl(path),
    isPartOf: websiteReference(),
    ...(texts.headline ? { publisher: organizationReference() } : {}),
    inLanguage: 'ko-KR',
  })
}
