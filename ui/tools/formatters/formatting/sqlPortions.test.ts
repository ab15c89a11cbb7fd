import { formatDialect, postgresql } from 'sql-formatter'
import { expect, it, vi } from 'vitest'
import { formatInPortions } from './sqlPortions.ts'

const format = (text: string) => formatDialect(text, { dialect: postgresql })

const SCRIPT = `select 'a;b', "c;d" from t; -- one; two;
select 1 -- three;
, 2;;
/* four; /* five; */ six; */ select $$ a; b $$;
/* seven
   eight */
update t set a = 1; /* nine */ delete from t;
`

it.each([SCRIPT, `${SCRIPT}select 3`, `${SCRIPT}-- end`])('changes nothing by its cuts', (text) => {
  for (let size = 1; size < text.length; size += 1) {
    expect(formatInPortions(text, format, size)).toBe(format(text))
  }
})

it('hands over a few statements at a time, and names the place of an error in the whole', () => {
  const watched = vi.fn(format)
  const text = `${'select 1;\n'.repeat(50)}select 2; select (3`
  expect(() => formatInPortions(text, watched, 20)).toThrow(/line 51 column 20/)
  expect(Math.max(...watched.mock.calls.map(([part]) => part.trim().length))).toBeLessThan(50)
})
