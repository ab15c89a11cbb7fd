import type { DictionaryEntry } from '../../i18n/englishDictionary.ts'

export interface Dictionary {
  readonly englishOf: ReadonlyMap<string, DictionaryEntry>
  /** Where several Korean texts share an English one, the first stands for all. */
  readonly sourceOf: ReadonlyMap<string, string>
}

let dictionary: Dictionary | null = null

/** Null until the page needs English: Korean is written in the code and does without. */
export function loadedDictionary(): Dictionary | null {
  return dictionary
}

export async function loadDictionary(): Promise<void> {
  const { ENGLISH_DICTIONARY: englishOf } = await import('../../i18n/englishDictionary.ts')
  dictionary ??= { englishOf, sourceOf: reverse(englishOf) }
}

export function englishFormsOf(entry: DictionaryEntry): readonly string[] {
  return typeof entry === 'string' ? [entry] : [entry.other, entry.one]
}

/** The Korean text that a key stands for: "반려::state" reads "반려". */
export function koreanTextOf(key: string): string {
  const end = key.indexOf('::')
  // What only looks like a key, such as a message that ends in "std::exception", stays whole.
  const namesSense = end > 0 && /^[^:]*[가-힣][^:a-z]*::[a-z][A-Za-z]*$/.test(key)
  return namesSense ? key.slice(0, end) : key
}

function reverse(englishOf: Dictionary['englishOf']): Dictionary['sourceOf'] {
  const sourceOf = new Map<string, string>()
  for (const [source, entry] of englishOf) {
    for (const text of englishFormsOf(entry)) {
      if (/\p{L}/u.test(text) && !sourceOf.has(text)) sourceOf.set(text, source)
    }
  }
  return sourceOf
}
