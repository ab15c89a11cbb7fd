import { expect, test } from 'vitest'
import { jsonExample } from './jsonExample.ts'
import type { FieldType } from './rows.ts'

const field = (fieldName: string, type: FieldType, exampleValue = '', depth = 0) => ({
  fieldName,
  type,
  exampleValue,
  depth,
  defaultValue: '',
  enumValues: '',
})

const exampleOf = (...fields: ReturnType<typeof field>[]) =>
  jsonExample(fields).replaceAll(/\s/g, '')

test.each([
  ['NUMBER', '12.50', '12.50'],
  ['NUMBER', 'many', '0'],
  ['ARRAY', '', '[]'],
  ['ARRAY', '[1, 2]', '[1,2]'],
  ['ARRAY', '{"a": 1}', '[{"a":1}]'],
  ['ARRAY', 'a, b', '["a,b"]'],
  ['STRING', 'null', 'null'],
  ['NUMBER', 'null', 'null'],
  ['ARRAY', 'null', 'null'],
  ['OBJECT', 'null', 'null'],
] as const)('a field of the type %s with the example "%s" is %s', (type, example, value) => {
  expect(exampleOf(field('a', type, example))).toBe(`{"a":${value}}`)
})

test('the row of a list is the list itself, as long as no other has a name', () => {
  const list = [field('[]', 'ARRAY'), field('id', 'NUMBER', '1', 1), field(' ', 'STRING')]
  expect(exampleOf(...list)).toBe('[{"id":1}]')
  expect(exampleOf(...list, field('a', 'STRING'))).toBe('{"[]":[{"id":1}],"a":""}')
  expect(exampleOf(field('items', 'ARRAY', '[1]'))).toBe('{"items":[1]}')
})

test.each([
  ['NUMBER', '5', '5'],
  ['STRING', 'Newname', '"Newname"'],
  ['STRING', '', '""'],
  ['BOOLEAN', 'true', 'true'],
  ['STRING', 'null', 'null'],
] as const)('the row of a plain value is that value: %s "%s"', (type, example, value) => {
  const row = field('=', type, example)
  expect(exampleOf(row, field(' ', 'STRING'))).toBe(value)
  expect(exampleOf(row, field('a', 'STRING'))).toBe(`{"=":${value},"a":""}`)
  expect(exampleOf({ ...row, fieldName: 'value' })).toBe(`{"value":${value}}`)
})

test('a list of lists holds nothing else, but an object may have a member of that name', () => {
  const grid = [field('grid', 'ARRAY'), field('[]', 'ARRAY', '', 1), field('x', 'NUMBER', '1', 2)]
  expect(exampleOf(...grid)).toBe('{"grid":[[{"x":1}]]}')
  expect(exampleOf(field('[]', 'ARRAY'), ...grid.slice(1))).toBe('[[{"x":1}]]')
  expect(exampleOf(field('grid', 'OBJECT'), ...grid.slice(1))).toBe('{"grid":{"[]":[{"x":1}]}}')
})

test.each([1500, 50_000])('a list of %i levels stays the text that it is', (levels) => {
  const exampleValue = '['.repeat(levels) + ']'.repeat(levels)
  const example = JSON.parse(jsonExample([field('list', 'ARRAY', exampleValue)]))
  expect(example).toEqual({ list: [exampleValue] })
})
