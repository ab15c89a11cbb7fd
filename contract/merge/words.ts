/** Blanks that make no difference: those around a text, or all, where a text may have been laid out anew. */
type FreeBlanks = 'AROUND' | 'ALL'

/** What a value says, as a text that is the same for all values that say the same. */
export type WordsOf = (value: unknown) => string

/** Most texts have no other blanks than one between two words. */
const LAID_OUT = /\s\s|[^\S ]/

export function wordsWithout(freeBlanks: FreeBlanks): WordsOf {
  const tidy = (text: string) =>
    freeBlanks === 'ALL' && LAID_OUT.test(text) ? text.replace(/\s+/g, ' ').trim() : text.trim()
  return (value) => {
    if (typeof value === 'string') return tidy(value)
    // What is left out says no more than `false`.
    if (typeof value !== 'object' || value === null) return value ? String(value) : ''
    return JSON.stringify(value, (name, inner) => {
      if (name === 'sortOrder') return undefined
      return typeof inner === 'string' ? tidy(inner) : inner
    })
  }
}

/** Divides what a text says from what an import has remarked by itself. */
export const REMARK = '\u0001'
