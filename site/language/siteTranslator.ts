import type { AppLanguage } from '../../contract/desktop.ts'
import type { Picture } from '../screenshots/index.ts'
import english from './english.json'

export type SiteTranslator = (text: string) => string

const SITE_DICTIONARY: ReadonlyMap<string, string> = new Map(Object.entries(english))

/** The address chooses the language of the site, never the application's setting. */
export function createSiteTranslator(language: AppLanguage): SiteTranslator {
  return (text) => (language === 'en' ? (SITE_DICTIONARY.get(text) ?? text) : text)
}

export function translatePicture({ title, image, alt }: Picture, t: SiteTranslator): Picture {
  return { title: t(title), image, alt: t(alt) }
}
