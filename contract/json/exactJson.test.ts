import { expect, test } from 'vitest'
import { formatJson, parseExactJson } from './exactJson.ts'

test.each([
  '{"a":1.50,"b":[-0,0.1,12345678901234567890],"c":{"d":-1E400}}',
  '["1.50, ",": 2.0, ","\\\\",3.0,"\\", 4.0, ",5.0]',
  '6.0',
])('%s keeps its numbers, and texts that look like some', (json) => {
  expect(formatJson(parseExactJson(json), 0)).toBe(json)
})

test.each(['[01.50]', '[1.50, "\\', '{"a": 1.50 2.0}'])('%s is no JSON', (text) => {
  expect(() => parseExactJson(text)).toThrow(SyntaxError)
})
