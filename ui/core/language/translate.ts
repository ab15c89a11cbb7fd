import { koreanTextOf, loadedDictionary } from './dictionary.ts'
import { readFilledText, rememberFilledText } from './filledTexts.ts'
import { getCurrentAppLanguage } from './languageStore.ts'
import { fillPlaceholders, type PlaceholderValues } from './placeholders.ts'

const NO_VALUES: PlaceholderValues = {}

/**
 * The text of a Korean source text in the current language, its placeholders filled.
 *
 * Also takes a text whose values are filled in already (a message of the backend) and one that was
 * translated before the language changed. A text without an entry comes back unchanged.
 */
export function translate(text: string, values: PlaceholderValues = NO_VALUES): string {
  if (!text) return ''
  const core = text.trim()
  const source = findSource(core)
  if (source !== undefined) return replaceCore(text, core, fillEntry(source, values))
  if (Object.keys(values).length > 0) return fillPlaceholders(text, values)
  const filled = readFilledText(core, getCurrentAppLanguage() === 'en' ? 'ko' : 'en')
  return filled ? replaceCore(text, core, fillEntry(filled.source, filled.values)) : text
}

/** The text of a source in the current language with its placeholders; `values` choose the plural. */
export function translateUnfilled(source: string, values: PlaceholderValues): string {
  return getCurrentAppLanguage() === 'en' ? englishForm(source, values) : koreanTextOf(source)
}

/** The Korean source of a text that `translate` gave, or of several such texts on lines. */
export function toSourceText(text: string): string {
  const core = text.trim()
  const source = findSource(core)
  if (source !== undefined) return replaceCore(text, core, koreanTextOf(source))
  const filled = readFilledText(core, 'en')
  if (filled) {
    return replaceCore(text, core, fillPlaceholders(koreanTextOf(filled.source), filled.values))
  }
  return text.includes('\n') ? text.split('\n').map(toSourceText).join('\n') : text
}

function findSource(core: string): string | undefined {
  const dictionary = loadedDictionary()
  // Without the dictionary every Korean text may be an entry.
  if (!dictionary) return /[가-힣]/.test(core) ? core : undefined
  return dictionary.englishOf.has(core) ? core : dictionary.sourceOf.get(core)
}

function fillEntry(source: string, values: PlaceholderValues): string {
  const form = translateUnfilled(source, values)
  if (values === NO_VALUES) return form
  const text = fillPlaceholders(form, values)
  // A form such as "{0}" would claim every text.
  if (text !== form && /\p{L}/u.test(form)) rememberFilledText(text, { source, values })
  return text
}

function englishForm(source: string, values: PlaceholderValues): string {
  const english = loadedDictionary()?.englishOf.get(source) ?? source
  if (typeof english === 'string') return english
  return Number(values[english.count]) === 1 ? english.one : english.other
}

/** Blanks around a text belong to its place, not to its words. */
function replaceCore(text: string, core: string, replacement: string): string {
  return text === core ? replacement : text.replace(core, () => replacement)
}
