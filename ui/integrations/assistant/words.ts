/** A pattern, or two of which the second stands anywhere behind the first. */
export type Words = RegExp | readonly [first: RegExp, later: RegExp]

/** A pair is two searches: as one pattern it would take quadratic time in a pasted text. */
export function mentions(text: string, ...alternatives: readonly Words[]): boolean {
  return alternatives.some((words) => {
    if (words instanceof RegExp) return words.test(text)
    const first = words[0].exec(text)
    return first !== null && words[1].test(text.slice(first.index + first[0].length))
  })
}

/** The numbers of "v3" and the like, in their order. */
export function namedVersionNumbers(text: string): number[] {
  return Array.from(text.matchAll(/\bv(\d+)\b/gi), (match) => Number(match[1]))
}
