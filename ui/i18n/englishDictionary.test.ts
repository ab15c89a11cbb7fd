/*
 * Checks the English texts against the rules that lookups by Korean text rely on. The texts of all
 * areas are first flattened into one list that remembers the area, so that a failure can name
 * where the entry stands.
 */
import { describe, expect, it } from 'vitest'
import { koreanTextOf } from '../core/language/dictionary.ts'
import { ENGLISH_DICTIONARY, ENGLISH_TEXTS, type EnglishTexts } from './englishDictionary.ts'

const entries = Object.entries<EnglishTexts>(ENGLISH_TEXTS).flatMap(([area, texts]) =>
  Object.entries(texts).map(([source, english]) => ({ area, source, english })),
)

/**
 * Reduces a text to its distinct placeholders in sorted order, so word order and repeats do not
 * count: `{1} {0} {1}` gives `{0},{1}`, and a text without any gives an empty string.
 */
const placeholdersOf = (text: string) => [...new Set(text.match(/\{\d\}/g))].sort().join()

describe('the English dictionary', () => {
  it('gives one English text for a Korean text that several files hold', () => {
    // The merged map keeps the last value of a repeated key, so an entry that differs from the map
    // has been overridden by a later area.
    const conflicts = entries
      .filter(
        ({ source, english }) =>
          JSON.stringify(ENGLISH_DICTIONARY.get(source)) !== JSON.stringify(english),
      )
      .map(({ area, source }) => `${area}: ${source}`)
    expect(conflicts, 'another file has a different English text: make them equal').toEqual([])
  })

  it('has trimmed Korean texts as keys', () => {
    const wrong = entries.filter(
      ({ source }) => source !== source.trim() || !/[\u3131-\u318e\uac00-\ud7a3]/.test(source),
    )
    expect(wrong).toEqual([])
  })

  it('keeps the placeholders of every text', () => {
    const wrong = entries.filter(({ source, english }) => {
      // Both plural forms must have the placeholders, the singular too.
      const forms = typeof english === 'string' ? [english] : [english.one, english.other]
      return forms.some((form) => placeholdersOf(form) !== placeholdersOf(source))
    })
    expect(wrong).toEqual([])
  })

  it('names senses so that the Korean text is found without it', () => {
    expect(entries.filter(({ source }) => koreanTextOf(source).includes('::'))).toEqual([])
  })
})
