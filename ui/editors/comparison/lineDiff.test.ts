import fc from 'fast-check'
import { expect, it } from 'vitest'
import { type DiffLine, diffLines } from './lineDiff.ts'

it.each([
  [null, undefined, []],
  [null, 'a\nb', ['added-tail-0 a', 'added-tail-1 b']],
  ['a\r\nb', 'a\nb', ['same-0-0 a', 'same-1-1 b']],
  ['a', 'a\n', ['same-0-0 a', 'added-tail-1 ']],
  ['x', 'y', ['removed-0-0 x', 'added-tail-0 y']],
  ['a\nb', 'b\na', ['removed-0-0 a', 'same-1-0 b', 'added-tail-1 a']],
  ['a\nB ', 'a', ['same-0-0 a', 'removed-tail-1 B ']],
])('compares %j with %j', (previous, current, entries) => {
  expect(diffLines(previous, current).map(({ id, text }) => `${id} ${text}`)).toEqual(entries)
})

it('takes the way that the full table of common lines takes', () => {
  const lines = fc.array(fc.constantFrom('a', 'b', 'c', 'd'), { maxLength: 24, size: 'max' })
  fc.assert(
    fc.property(lines, lines, (previous, current) => {
      const kinds = diffLines(previous.join('\n'), current.join('\n')).map(({ kind }) => kind)
      expect(kinds).toEqual(kindsByTable(previous, current))
    }),
    { numRuns: 5000, seed: 1 },
  )
})

const numbered = (word: string, count: number) =>
  Array.from({ length: count }, (_, index) => `${word}${index}`)
const [HEAD, FOOT] = [numbered('head', 5), numbered('foot', 7)]

it.each([
  ['wholly other lines', numbered('old', 3000), numbered('new', 3000)],
  ['one line grown to many', ['old'], numbered('new', 5000)],
  ['many lines gone', numbered('old', 5000), []],
  ['every other line', numbered('a', 6000), numbered('a', 6000).map((a, i) => (i % 2 ? 'b' : a))],
])('still tells both texts, and keeps their common ends, with %s', (_, before, after) => {
  const previous = [...HEAD, ...before, ...FOOT]
  const current = [...HEAD, ...after, ...FOOT]
  const entries = diffLines(previous.join('\n'), current.join('\n'))
  const without = (kind: DiffLine['kind']) =>
    entries.filter((entry) => entry.kind !== kind).map(({ text }) => text)

  expect(without('added')).toEqual(previous)
  expect(without('removed')).toEqual(current)
  const ends = [...entries.slice(0, HEAD.length), ...entries.slice(-FOOT.length)]
  expect(ends.filter(({ kind }) => kind !== 'unchanged')).toEqual([])
})

function kindsByTable(previous: string[], current: string[]): string[] {
  const width = current.length + 1
  const table = new Int32Array((previous.length + 1) * width)
  const common = (i: number, j: number) => table[i * width + j] ?? 0
  for (let i = previous.length - 1; i >= 0; i -= 1) {
    for (let j = current.length - 1; j >= 0; j -= 1) {
      table[i * width + j] =
        previous[i] === current[j]
          ? common(i + 1, j + 1) + 1
          : Math.max(common(i + 1, j), common(i, j + 1))
    }
  }
  const kinds: string[] = []
  for (let i = 0, j = 0; i < previous.length || j < current.length; ) {
    const removes =
      j === current.length || (i < previous.length && common(i + 1, j) >= common(i, j + 1))
    const kind = previous[i] === current[j] ? 'unchanged' : removes ? 'removed' : 'added'
    kinds.push(kind)
    if (kind !== 'added') i += 1
    if (kind !== 'removed') j += 1
  }
  return kinds
}
