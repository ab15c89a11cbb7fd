import { expect, test } from 'vitest'
import { formatJson } from '../../contract/json/exactJson.ts'
import { readJsonOrYaml } from './source.ts'

test.each([
  ["a: 'It''s one.\ntwo'\nb: 1", `{"a":"It's one. two","b":1}`],
  [
    'a:\n- b: "one: \\"1\\"\n  two\\\n  .\n\n  3" # 4\n  c: 5',
    '{"a":[{"b":"one: \\"1\\" two.\\n3","c":5}]}',
  ],
  ['{ // one\n  "a": 1 }', null],
  [
    'a: 1.10\n1.10: -0\n12345678901234567890: 1e3',
    '{"a":1.10,"1.10":-0,"12345678901234567890":1e3}',
  ],
  [
    '[2020-01-01, yes, 0x1F, 1_0, 12:30, .inf, ~]',
    '["2020-01-01","yes","0x1F","1_0","12:30",".inf",null]',
  ],
  ['a: &a { b: 1, c: 2 }\nd: { c: 3, <<: *a, b: 4 }', '{"a":{"b":1,"c":2},"d":{"c":3,"b":4}}'],
  ['a: 1\n__proto__: { b: 2 }\nnull: 3', '{"a":1,"__proto__":{"b":2},"null":3}'],
  ['a: !Ref b\nc: !Join [d]\ne: !!binary aGk=', '{"a":"b","c":["d"],"e":"aGk="}'],
  ['\uFEFF---\r\na:\t|\r\n  b\r\n  c\r\n---\r\nd: 1', '{"a":"b\\nc\\n"}'],
  ['# nothing', 'null'],
])('%j is read as other tools read it', (text, json) => {
  if (json === null) expect(() => readJsonOrYaml(text)).toThrow()
  else expect(formatJson(readJsonOrYaml(text), 0)).toBe(json)
})

test.each([
  ['a:\n  b: 1\n c: 2\nd: 3', 3],
  ['a: 1\nb: c: d\ne: 2', 2],
  ['a: 1\nb: *c\nd: 2', 2],
  ['a: 1\nb: \0', 2],
  ['a: 1\nb: [\n\n', 2],
  ['a:\n  b: "c\n  d: 2\n  e: "f"\n', 2],
  ['a:\n  b: "c\n  d: 2\n  $ref: "#/e"\n', 2],
  ['a:\n  "/b": "c\n  "/d": 2\n', 2],
  ["a:\n  - b: 'c\n    d: 2\n  - e: the users'\n", 2],
  ['a: 1\nb: "c\nd: 2\n', 2],
  ['a:\n  b\n  c: 1', 2],
  ['a:\n  b: |\n    c\n\td: 1', 4],
])('a mistake in %j is named by its line', (text, line) => {
  expect(() => readJsonOrYaml(text)).toThrow(`(${line}행)`)
})

test('a key that stands there twice is called so', () => {
  const text = 'a:\n  b: 1\n  c: 2\n  b: 3\nd: 4'
  expect(() => readJsonOrYaml(text)).toThrow('같은 키가 두 번째로 나옵니다. (4행)')
})

test('a value may be repeated thousands of times, but not multiply', () => {
  const entries = '  - *a\n  - { <<: *a }\n'.repeat(10_000)
  expect(readJsonOrYaml(`a: &a { b: 1 }\nc:\n${entries}`)).toHaveProperty('c.19999', { b: 1 })
  const lists = Array.from({ length: 40 }, (_, i) => `- &a${i + 1} [*a${i}, *a${i}]`)
  expect(() => readJsonOrYaml(['- &a0 text', ...lists].join('\n'))).toThrow(RangeError)
  expect(() => readJsonOrYaml('a: &a [*a]')).toThrow(RangeError)
})
