import { expect, it } from 'vitest'
import { type ColumnContent, columnRoom } from './columnRoom.ts'

const LETTER = 6.3

it.each<[string, Partial<ColumnContent>, string, number]>([
  ['a description', { isProse: true, letterWidth: LETTER }, 'word '.repeat(180), 15],
  ['a short one', { isProse: true, letterWidth: LETTER }, 'word '.repeat(12), 3],
  ['a few words', { isProse: true, letterWidth: LETTER }, 'word word word', 1],
  ['an address', { isOftenLong: true }, 'https://api.example/users/octocat/events{/privacy}', 3],
])('a column is never so narrow that %s takes too many lines', (_, special, text, mostLines) => {
  const column = { heading: 'Text', texts: [{ text }], ...special }
  const { '--columns': columns } = columnRoom([column]) as Record<string, string>
  const width = Number(columns?.match(/\d+/)?.[0])
  expect((text.length * LETTER) / width).toBeLessThan(mostLines)
})

it('many short values do not stand one below the other while there is room', () => {
  const texts = Array.from({ length: 20 }, () => ({ text: 'USD', beside: 10 }))
  const column = { heading: 'enum', texts, longestRow: 660 }
  const { '--columns': columns } = columnRoom([column]) as Record<string, string>
  expect(Number(columns?.match(/calc\((\d+)px/)?.[1])).toBeGreaterThan(4 * 33)
})
