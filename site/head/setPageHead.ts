/*
 * Changes the head of the live document to match a PageHead. Elements are found by their
 * identifying attributes, so those that headHtml wrote are reused and not doubled. Language
 * alternates are the exception: they are removed and built anew.
 */
import {
  headMetas,
  LANGUAGE_ALTERNATE_MARK,
  type PageHead,
  STRUCTURED_DATA_SCRIPT_ID,
} from './pageHead.ts'
import { absoluteSiteUrl } from './siteOrigin.ts'

/** Brings the document's head into line. A page that names no language follows the application's. */
export function setPageHead(head: PageHead): void {
  const { title, language, languageAlternates = [], canonicalPath, structuredData } = head
  document.title = title
  if (language) document.documentElement.lang = language

  // Pages differ in their number of alternates, so the old ones go first; after the home page's
  // three, a page with none must end up with none.
  for (const link of document.head.querySelectorAll(`link[${LANGUAGE_ALTERNATE_MARK}]`)) {
    link.remove()
  }
  for (const { language: hreflang, path } of languageAlternates) {
    const link = { rel: 'alternate', hreflang, [LANGUAGE_ALTERNATE_MARK]: '' }
    setElement('link', link, 'href', absoluteSiteUrl(path))
  }
  for (const { attribute, name, content } of headMetas(head)) {
    setElement('meta', { [attribute]: name }, 'content', content)
  }
  setElement('link', { rel: 'canonical' }, 'href', canonicalPath && absoluteSiteUrl(canonicalPath))
  // textContent parses no markup, so the JSON needs no escape here.
  setElement(
    'script',
    { id: STRUCTURED_DATA_SCRIPT_ID, type: 'application/ld+json' },
    'textContent',
    structuredData && JSON.stringify(structuredData),
  )
}

/** The element with these attributes gets the value, and keeps its place. Without a value it goes. */
function setElement(
  tag: string,
  attributes: Record<string, string>,
  property: 'href' | 'content' | 'textContent',
  value: string | null | undefined,
): void {
  // The same pairs form the selector and the attributes of a new element: property 'og:url' is
  // looked up as meta[property="og:url"]. A value must not contain a double quote, which would end
  // the selector's string.
  const entries = Object.entries(attributes)
  const found = document.head.querySelector(
    tag + entries.map(([name, text]) => `[${name}="${text}"]`).join(''),
  )
  if (!value) {
    found?.remove()
    return
  }
  const element = found ?? document.createElement(tag)
  for (const [name, text] of entries) element.setAttribute(name, text)
  Object.assign(element, { [property]: value })
  if (!found) document.head.append(element)
}
