import fc from 'fast-check'
import { describe, expect, it } from 'vitest'
import { fieldRowsToJson, jsonToFieldRows } from './bodyFields.ts'
import { parseJson } from './json/jsonText.ts'
import type { FieldEditRow } from './rows.ts'

function field(depth: number, name: string, parts: Partial<FieldEditRow> = {}): FieldEditRow {
  return {
    id: `${depth}-${name}`,
    depth,
    name,
    type: 'STRING',
    required: false,
    desc: '',
    example: '',
    defaultValue: '',
    enumValues: '',
    length: '',
    ...parts,
  }
}

describe('the example of body fields', () => {
  it('nests objects and lists, and leaves out what hangs on nothing', () => {
    const rows = [
      field(1, 'too deep'),
      field(0, ' a ', { type: 'OBJECT' }),
      field(1, 'b', { example: ' c ' }),
      field(1, '', { type: 'OBJECT' }),
      field(2, 'below no name'),
      field(1, 'd', { type: 'ARRAY', example: 'ignored' }),
      field(2, '__proto__', { enumValues: 'e, f' }),
      field(0, 'g', { type: 'OBJECT' }),
      field(0, 'h'),
      field(1, 'below a text'),
      field(0, 'a', { type: 'BOOLEAN', defaultValue: 'TRUE' }),
    ]
    expect(fieldRowsToJson(rows)).toEqual({
      hasField: true,
      pretty: JSON.stringify({ a: true, g: {}, h: '' }, null, 2),
    })
    expect(fieldRowsToJson(rows.slice(0, -1)).pretty.replace(/\s/g, '')).toBe(
      '{"a":{"b":"c","d":[{"__proto__":"e"}]},"g":{},"h":""}',
    )
    expect(fieldRowsToJson([field(0, ' ')])).toEqual({ hasField: false, pretty: '' })
  })
})

describe('the fields of a sample', () => {
  it('have their types, their examples and the members of the first object', () => {
    const sample = parseJson(
      '{"a":[{"b":null},{"c":1}],"d":"2026-04-01T09:00:00.123+09:00","e":"2026-04-01T09:00:00.1234","f":[1,[2]],"g":[],"h":12345678901234567890}',
    ) as Record<string, unknown>
    const rows = jsonToFieldRows(sample, 'body')
    expect(rows.map((row) => [row.depth, row.name, row.type, row.example])).toEqual([
      [0, 'a', 'ARRAY', ''],
      [1, 'b', 'STRING', 'null'],
      [0, 'd', 'ISO8601', '2026-04-01T09:00:00.123+09:00'],
      [0, 'e', 'STRING', '2026-04-01T09:00:00.1234'],
      [0, 'f', 'ARRAY', '[1,[2]]'],
      [0, 'g', 'ARRAY', '[]'],
      [0, 'h', 'NUMBER', '12345678901234567890'],
    ])
    expect(new Set(rows.map(({ id }) => id)).size).toBe(rows.length)
    expect(fieldRowsToJson(rows).pretty).toContain('"h": 12345678901234567890')
  })

  it('give the same sample again', () => {
    const word = fc.string({ unit: 'binary', minLength: 1 }).filter((text) => text === text.trim())
    const number = fc.double({ noNaN: true, noDefaultInfinity: true })
    const plain = fc.oneof(word, number, fc.boolean(), fc.constant(null))
    const { object } = fc.letrec<{ object: Record<string, unknown> }>((tie) => ({
      object: fc.dictionary(
        word,
        fc.oneof(
          { maxDepth: 5 },
          plain,
          fc.array(plain),
          tie('object'),
          fc
            .tuple(tie('object'), fc.boolean())
            .map(([item, isNested]) =>
              Object.keys(item).length === 0 ? [] : isNested ? [[item]] : [item],
            ),
        ),
        { minKeys: 1, noNullPrototype: true },
      ),
    }))
    fc.assert(
      fc.property(fc.oneof(object, fc.tuple(object), fc.array(plain)), (sample) => {
        const { pretty } = fieldRowsToJson(jsonToFieldRows(sample, 'response'))
        expect(pretty).toBe(JSON.stringify(sample, null, 2))
      }),
      { seed: 1 },
    )
  })
})
