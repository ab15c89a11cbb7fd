/*
 * Writes a page's head as an HTML string, one element per line: title, language alternates, metas,
 * canonical link and structured data. The metas come from headMetas, which setPageHead also uses
 * on a live document, so both produce the same elements. Entries without a value are falsy and
 * drop out before the lines are joined.
 */
import { escapeHtml } from '../../contract/guide/escapeHtml.ts'
import { readBuildSetting } from '../../ui/core/settings/buildSettings.ts'
import {
  headMetas,
  LANGUAGE_ALTERNATE_MARK,
  type PageHead,
  STRUCTURED_DATA_SCRIPT_ID,
} from './pageHead.ts'
import { absoluteSiteUrl } from './siteOrigin.ts'

/** What proves to the search engines that the site is the operator's. */
const VERIFICATIONS = Object.entries({
  'google-site-verification': readBuildSetting('GOOGLE_SITE_VERIFICATION'),
  'naver-site-verification': readBuildSetting('NAVER_SITE_VERIFICATION'),
}).map(([name, content]) => ({ attribute: 'name', name, content }))

/** The elements of `setPageHead`, for a written page. */
export function headHtml(head: PageHead): string {
  const { title, languageAlternates = [], canonicalPath, structuredData } = head
  // Resolves the path first and escapes the finished address, so the escape covers the whole
  // attribute value.
  const href = (path: string) => `href="${escapeHtml(absoluteSiteUrl(path))}"`
  return [
    `<title>${escapeHtml(title)}</title>`,
    ...languageAlternates.map(
      ({ language, path }) =>
        `<link rel="alternate" hreflang="${language}" ${href(path)} ${LANGUAGE_ALTERNATE_MARK}>`,
    ),
    ...[...headMetas(head), ...VERIFICATIONS].map(
      ({ attribute, name, content }) =>
        content && `<meta ${attribute}="${name}" content="${escapeHtml(content)}">`,
    ),
    canonicalPath && `<link rel="canonical" ${href(canonicalPath)}>`,
    structuredData &&
      `<script id="${STRUCTURED_DATA_SCRIPT_ID}" type="application/ld+json">${scriptText(structuredData)}</script>`,
  ]
    .filter(Boolean)
    .join('\n')
}

/** No text in the data can end the element. */
function scriptText(data: object): string {
  return JSON.stringify(data).replaceAll('<', '\\u003c')
}
