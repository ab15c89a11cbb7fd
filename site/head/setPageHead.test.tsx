/*
 * Checks that headHtml and setPageHead produce the same head, that setPageHead cleans up between
 * pages, and that the records on a page fit together. The comparisons go through describeHead,
 * which sorts elements and attributes, so their order does not count. The tests share the global
 * document, which is reset after each one.
 */
import { afterEach, expect, it } from 'vitest'
import { listSitePages } from '../pages.ts'
import { headHtml } from './headHtml.ts'
import type { PageHead } from './pageHead.ts'
import { pageHead } from './routeHead.ts'
import { setPageHead } from './setPageHead.ts'

afterEach(() => {
  document.head.replaceChildren()
  document.documentElement.lang = 'ko'
})

/**
 * Each text tries to leave its place: the title element, a quoted attribute and the script
 * element. A missed escape in headHtml would parse into other elements than setPageHead builds.
 */
const HOSTILE: PageHead = {
  title: '</title><b>"A" & B',
  description: '"><script>',
  structuredData: { name: '</script><script>alert(1)' },
}

const describeHead = () =>
  [...document.head.children]
    .map((one) =>
      [
        one.tagName,
        ...[...one.attributes].map(({ name, value }) => `${name}=${value}`).sort(),
        one.tagName === 'SCRIPT' ? JSON.stringify(JSON.parse(one.textContent)) : one.textContent,
      ].join(' '),
    )
    .sort()

it('gives each page the head that the build writes, whatever stood there before', () => {
  const heads = [
    ...listSitePages(new Date('2027-01-01')).map(({ name }) => pageHead(name)),
    HOSTILE,
  ]
  const written = heads.map((head) => {
    document.head.innerHTML = headHtml(head)
    return describeHead()
  })
  // Nothing is cleared between the calls, so each starts from the head of the page before, and the
  // first from the one written for HOSTILE. Leftovers would show up as a difference.
  const set = heads.map((head) => {
    setPageHead(head)
    return describeHead()
  })
  expect(set).toEqual(written)
})

it('takes away what a head leaves out, and nothing that it does not manage', () => {
  document.head.innerHTML = '<link rel="alternate" href="/feed.xml">'
  setPageHead(pageHead({ kind: 'home', language: 'en' }))
  expect(document.documentElement.lang).toBe('en')
  // The empty robots text and the null image must remove the metas that the home page had set.
  setPageHead({ title: 'Orders', robots: '', imagePath: null })
  expect(
    describeHead().filter((line) => !/title|og:(type|site_name|locale)|card/i.test(line)),
  ).toEqual([
    'LINK href=/feed.xml rel=alternate ',
    `META content=${window.location.href} property=og:url `,
  ])
})

it.each([
  [{ kind: 'home', language: 'ko' }, 'WebSite Organization ItemList SoftwareApplication WebPage'],
  [{ kind: 'home', language: 'en' }, 'WebSite Organization SoftwareApplication WebPage'],
  [
    { kind: 'topic', id: 'api-public-link' },
    'WebSite Organization WebPage BreadcrumbList SoftwareApplication',
  ],
  [{ kind: 'git-guide' }, 'WebSite Organization TechArticle BreadcrumbList'],
  [{ kind: 'sql-formatter' }, 'WebSite Organization WebApplication WebPage BreadcrumbList FAQPage'],
] as const)('%j carries %s, and refers only to records that it carries', (page, types) => {
  const records = pageHead(page).structuredData as Record<string, unknown>[]
  expect(records.map((record) => record['@type']).join(' ')).toBe(types)
  // Takes one reference from a record, the publisher before isPartOf; a record with neither adds
  // nothing.
  const references = records.flatMap(({ publisher, isPartOf }) => publisher ?? isPartOf ?? [])
  for (const reference of references)
    expect(records).toContainEqual(expect.objectContaining(reference))
})
