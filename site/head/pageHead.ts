/*
 * Defines what a page can say about itself and turns it into one flat list of meta elements.
 * headHtml writes that list as text and setPageHead applies it to the document, so a default
 * changed here reaches both.
 */
import type { AppLanguage } from '../../contract/desktop.ts'
import { absoluteSiteUrl, servedLocation } from './siteOrigin.ts'

/** What browsers, crawlers and link previews read about a page. */
export interface PageHead {
  readonly title: string
  readonly description?: string
  readonly language?: AppLanguage
  readonly languageAlternates?: readonly { readonly language: string; readonly path: string }[]
  readonly robots?: string
  /**
   * Without it there is no canonical link, and og:url falls back to the served address.
   */
  readonly canonicalPath?: string | null
  /** Null for no image; left out, the product's own. */
  readonly imagePath?: string | null
  readonly siteName?: string
  readonly ogType?: 'website' | 'article'
  readonly structuredData?: object | null
}

export const NOINDEX_ROBOTS = 'noindex, nofollow, noarchive'
export const DEFAULT_SITE_NAME = '쿼베인'
export const DEFAULT_SHARE_IMAGE_PATH = '/app-icon.png'
/**
 * setPageHead looks the script up by this id, so it updates the one that headHtml wrote.
 */
export const STRUCTURED_DATA_SCRIPT_ID = 'quorvane-structured-data'
/**
 * Tells setPageHead which alternate links it may remove.
 */
export const LANGUAGE_ALTERNATE_MARK = 'data-quorvane-language'

const DEFAULT_ROBOTS =
  'index, follow, max-image-preview:large, max-snippet:-1, max-video-preview:-1'

/** Every meta element that a head has a say in; without a content there is none. */
export function headMetas({
  title,
  description,
  language,
  robots = DEFAULT_ROBOTS,
  canonicalPath,
  imagePath = DEFAULT_SHARE_IMAGE_PATH,
  siteName = DEFAULT_SITE_NAME,
  ogType = 'website',
}: PageHead): { attribute: 'name' | 'property'; name: string; content: string | undefined }[] {
  const image = imagePath === null ? undefined : absoluteSiteUrl(imagePath)
  // An empty robots string is not undefined, so it replaces the default and leaves robots and
  // googlebot without content. With neither a canonical path nor a served location,
  // absoluteSiteUrl gets undefined and returns the site's root.
  return Object.entries({
    description,
    robots,
    googlebot: robots,
    'og:title': title,
    'og:description': description,
    'og:type': ogType,
    'og:url': absoluteSiteUrl(canonicalPath || servedLocation()?.href),
    'og:image': image,
    'og:site_name': siteName,
    'og:locale': language === 'en' ? 'en_US' : 'ko_KR',
    'twitter:card': 'summary',
    'twitter:title': title,
    'twitter:description': description,
    'twitter:image': image,
  }).map(([name, content]) => ({
    attribute: name.startsWith('og:') ? 'property' : 'name',
    name,
    content,
  }))
}
