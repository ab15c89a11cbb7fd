import { translate } from './translate.ts'

/** The same texts, each translated when it is read: for tables that outlive a change of language. */
export function translatedTexts<Name extends string>(
  sources: Readonly<Record<Name, string>>,
): Readonly<Record<Name, string>> {
  const texts = {} as Record<Name, string>
  for (const name of Object.keys(sources) as Name[]) {
    Object.defineProperty(texts, name, { enumerable: true, get: () => translate(sources[name]) })
  }
  return texts
}
