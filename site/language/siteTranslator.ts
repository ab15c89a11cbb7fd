import type { AppLanguage } from '../../contract/desktop.ts'
import type { Picture } from '../screenshots/index.ts'

export type SiteTranslator = (text: string) => string

let siteDictionary: ReadonlyMap<string, string> = new Map()

/** Before a page is drawn in that language: Korean visitors never receive the English texts. */
export async function loadSiteTexts(language: AppLanguage): Promise<void> {
  if (language !== 'en') return
  siteDictionary = new Map(Object.entries((await import('./english.json')).default))
}

/** The address chooses the language of the site, never the application's setting. */
export function createSiteTranslator(language: AppLanguage): SiteTranslator {
  return (text) => (language === 'en' ? (siteDictionary.get(text) ?? text) : text)
}

export function translatePicture({ title, image, alt }: Picture, t: SiteTranslator): Picture {
  return { title: t(title), image, alt: t(alt) }
}
