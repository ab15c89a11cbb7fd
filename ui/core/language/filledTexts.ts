import type { AppLanguage } from '../../../contract/desktop.ts'
import { type Dictionary, englishFormsOf, koreanTextOf, loadedDictionary } from './dictionary.ts'
import type { PlaceholderValues } from './placeholders.ts'

/** A text with values in place of its placeholders, taken apart again. */
export interface FilledText {
  /** The Korean source text, a key of the dictionary. */
  readonly source: string
  readonly values: PlaceholderValues
}

/** One way an entry is written: the literal texts, and between them the placeholders. */
interface Form {
  readonly source: string
  readonly literals: readonly string[]
  readonly names: readonly string[]
  /** Of the literal texts together. */
  readonly letterCount: number
}

const MEMORY_LIMIT = 1000
/** That of an import may name 5,000 documents. */
const LONGEST_MESSAGE = 1_100_000

/** A form with fewer letters of its own takes only numbers: "{0}개" is the end of many words. */
const LETTERS_FOR_FREE_VALUES: Readonly<Record<AppLanguage, number>> = { ko: 5, en: 10 }

const formsByLanguage = new Map<AppLanguage, readonly Form[]>()
const results = new Map<string, FilledText | null>()
const remembered = new Map<string, FilledText>()

/** Makes sure that a message which a screen keeps is read back as the entry it came from. */
export function rememberFilledText(text: string, filled: FilledText): void {
  remembered.delete(text)
  remembered.set(text, filled)
  if (remembered.size > MEMORY_LIMIT) remembered.delete(remembered.keys().next().value ?? '')
}

/** Recognises a text that was filled here, or, with the dictionary, by the forms of `language`. */
export function readFilledText(text: string, language: AppLanguage): FilledText | null {
  if (text.length > LONGEST_MESSAGE) return null
  const known = remembered.get(text)
  if (known) return known
  const dictionary = loadedDictionary()
  if (!dictionary) return null
  const key = `${language}:${text}`
  let result = results.get(key)
  if (result === undefined) {
    result = matchForms(text, language, dictionary)
    if (results.size >= MEMORY_LIMIT) results.clear()
    results.set(key, result)
  }
  return result
}

function matchForms(
  text: string,
  language: AppLanguage,
  dictionary: Dictionary,
): FilledText | null {
  let forms = formsByLanguage.get(language)
  if (!forms) {
    forms = buildForms(language, dictionary)
    formsByLanguage.set(language, forms)
  }
  for (const form of forms) {
    const numbersOnly = form.letterCount < LETTERS_FOR_FREE_VALUES[language]
    const values = readValues(text, form, numbersOnly)
    if (values) return { source: form.source, values }
  }
  return null
}

function readValues(text: string, form: Form, numbersOnly: boolean): PlaceholderValues | null {
  const first = form.literals[0] ?? ''
  const last = form.literals.at(-1) ?? ''
  const end = text.length - last.length
  if (end < first.length || !text.startsWith(first) || !text.endsWith(last)) return null
  const values: Record<string, string> = {}
  let start = first.length
  for (const [index, name] of form.names.entries()) {
    const literal = form.literals[index + 1] ?? ''
    const stop = index === form.names.length - 1 ? end : text.indexOf(literal, start)
    if (stop < start || stop > end) return null
    const value = text.slice(start, stop)
    if (numbersOnly && !/^\d[\d,.]*$/.test(value)) return null
    if ((values[name] ?? value) !== value) return null
    values[name] = value
    start = stop + literal.length
  }
  return values
}

/** The forms with placeholders; those with the most literal text come first, so the exact one wins. */
function buildForms(language: AppLanguage, { englishOf }: Dictionary): readonly Form[] {
  return [...englishOf]
    .filter(([source]) => /\{\d\}/.test(source))
    .flatMap(([source, english]) => {
      if (language === 'ko') return [toForm(source, koreanTextOf(source))]
      return englishFormsOf(english).map((text) => toForm(source, text))
    })
    .filter((form) => form.letterCount > 0)
    .sort((a, b) => b.letterCount - a.letterCount)
}

function toForm(source: string, text: string): Form {
  const literals = text.split(/\{\d\}/)
  const names = Array.from(text.matchAll(/\{(\d)\}/g), (match) => match[1] ?? '')
  const letterCount = literals.join('').replace(/\P{L}/gu, '').length
  return { source, literals, names, letterCount }
}
