import { expect, test } from 'vitest'
import { joinEnumValues, splitEnumValues } from './enumValues.ts'

test.each([
  ['', []],
  [' a,b ,, a, c d', ['a', 'b', 'c d']],
  ['"score,,desc", name', ['score,,desc', 'name']],
  ['"a", "b" , c"d', ['"a"', '"b"', 'c"d']],
  ['"say ""a, b""", "open, c', ['say "a, b"', '"open', 'c']],
])('%j names the values %j, also after it is written again', (text, values) => {
  expect(splitEnumValues(text)).toEqual(values)
  expect(splitEnumValues(joinEnumValues(values))).toEqual(values)
})
