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
