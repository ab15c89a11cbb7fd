import fc from 'fast-check'
import { describe, expect, it } from 'vitest'
import { formatJson } from '../../../contract/json/exactJson.ts'
import { countJsonStructure, detectApiSpec } from './jsonStructure.ts'
import { readJson } from './jsonText.ts'
import { validateJson } from './jsonValidation.ts'
import { countLines, formatByteCount } from './textFigures.ts'
import { withLetters } from './withLetters.ts'

const NAMES = ['"a"', '"b"', '"10"', '"2"', '"2xx"', '"__proto__"', '"\\u0061"', '"\\/\\n"']
const NUMBERS = '0 -0 1.0 1e3 0.10 1E-7 -12.5 123456789012345 5e-324 0.000001 0.0000001'.split(' ')

/** JSON texts with members that come twice, in any order and with any blanks. */
const { text: jsonText } = fc.letrec<{ text: string }>((tie) => ({
  text: fc.oneof(
    { maxDepth: 4 },
    fc.string({ unit: 'binary', maxLength: 5 }).map((text) => JSON.stringify(text)),
    fc.constantFrom('true', 'false', 'null', ...NUMBERS),
    fc.array(tie('text'), { maxLength: 4 }).map((items) => `[ ${items.join(',\n')}]`),
    fc
      .array(fc.tuple(fc.constantFrom(...NAMES), tie('text')), { maxLength: 5 })
      .map((members) => `{\t${members.map((member) => member.join(' :')).join(' ,')} }`),
    tie('text').map((text) => JSON.stringify(JSON.parse(text), null, 2)),
  ),
}))

describe('strict JSON', () => {
  it('has the value and the looks that the platform gives it, and differs in blanks alone', () => {
    const withoutBlanks = (text: string) => text.replace(/("(?:[^"\\]|\\.)*")|\s+/g, '$1')
    fc.assert(
      fc.property(jsonText, (text) => {
        const value = JSON.parse(text)
        const { value: read, pretty, compact } = readJson(text)
        expect(JSON.stringify(read)).toBe(JSON.stringify(value))
        expect(compact).toBe(withoutBlanks(text))
        expect(withoutBlanks(pretty)).toBe(compact)
        expect(JSON.parse(withLetters(text))).toEqual(value)
        expect(readJson(JSON.stringify(value)).pretty).toBe(JSON.stringify(value, null, 2))
        expect(formatJson(value, 0)).toBe(JSON.stringify(value))
      }),
      { numRuns: 2000, seed: 1 },
    )
  })

  it('is wrong exactly where the platform says so', () => {
    const damagedText = fc
      .tuple(jsonText, fc.nat(), fc.constantFrom('', ',', '}', '"', '\\', '1', 'x', '\n'))
      .map(([text, place, inserted]) => {
        const at = place % (text.length + 1)
        return text.slice(0, at) + inserted + text.slice(at + 1)
      })
    fc.assert(
      fc.property(damagedText, (text) => {
        const { isValid, errorMessage, line, column } = validateJson(text)
        let message = ''
        try {
          JSON.parse(text)
        } catch (error) {
          message = (error as Error).message
        }
        expect(isValid).toBe(message === '')
        if (!text.trim()) return
        expect(errorMessage).toBe(message)
        const position = /at position (\d+)/.exec(message)?.[1]
        if (position === undefined) return
        const lines = text.slice(0, Number(position)).split('\n')
        expect([line, column]).toEqual([lines.length, (lines.at(-1)?.length ?? 0) + 1])
      }),
      { numRuns: 5000, seed: 1 },
    )
  })

  it.each([
    '12345678901234567890',
    '-0.12345678901234567890',
    '1e400',
    '100.50',
    '100000000000000000000',
    '1234567890123456e-1',
  ])('keeps the number %s as it is written', (text) => {
    expect(formatJson(readJson(`[${text}]`).value, 0)).toBe(`[${text}]`)
  })

  it('loses nothing of a long text', () => {
    const value = Array.from({ length: 5000 }, (_, id) => ({ id, tags: ['a'] }))
    expect(readJson(JSON.stringify(value)).pretty).toBe(JSON.stringify(value, null, 2))
  })

  it('is invalid, and no crash, when it is nested too deeply', () => {
    const text = '['.repeat(20_000) + ']'.repeat(20_000)
    expect(validateJson(text)).toMatchObject({
      isValid: false,
      errorMessage: 'JSON 형식을 해석하지 못했습니다.',
    })
    expect(countJsonStructure(JSON.parse(text))).toMatchObject({
      arrayCount: 20_000,
      maxDepth: 20_000,
    })
  })
})

describe('JSON-like text', () => {
  it.each([
    [`{a: 'it\\'s "b"', /* c */ $d : [1, 2,], // e\n}`, { a: 'it\'s "b"', $d: [1, 2] }],
    [`['//', "/*", '\\x41\\u0042\\n', true, null,]`, ['//', '/*', 'AB\n', true, null]],
    ['{이름: {b: 1,},}', { 이름: { b: 1 } }],
    ['{ // d\u000b\u00a0\u00a0"a":\u00a0"b\u00a0c"\n}', { a: 'b\u00a0c' }],
    ['{“a”: “0001”}', { a: '0001' }],
    [`{a: '“b”'}`, { a: '“b”' }],
    ['"{\r\n  ""a"": ""0001""\r\n}"\r\n', { a: '0001' }],
  ])('%s is read', (text, value) => {
    expect(validateJson(text, { allowJsonLike: true })).toMatchObject({
      isValid: true,
      inputKind: 'json-like',
      parsed: value,
      pretty: JSON.stringify(value, null, 2),
    })
    expect(validateJson(text)).toMatchObject({ isValid: false, line: 1 })
  })

  it.each([
    ['{\n  a: b\n}', 2, 3],
    ["'a'", 1, 1],
    ['{"a": 1', 1, 8],
  ])('%s is none', (text, line, column) => {
    expect(validateJson(text, { allowJsonLike: true })).toMatchObject({
      isValid: false,
      errorMessage: '순수 JSON 또는 JSON-like 객체/배열만 지원합니다',
      line,
      column,
    })
  })
})

it('a blank text is empty, not wrong', () => {
  expect(validateJson(' \n')).toMatchObject({
    isEmpty: true,
    isValid: false,
    errorMessage: 'JSON 본문을 입력해 주세요.',
    line: null,
  })
})

it('counts objects, lists, members, values and levels', () => {
  expect(countJsonStructure({ a: [1, { b: null }], c: '' })).toEqual({
    objectCount: 2,
    arrayCount: 1,
    keyCount: 3,
    valueCount: 3,
    maxDepth: 4,
  })
  expect(countJsonStructure({})).toMatchObject({ objectCount: 1, maxDepth: 1 })
})

it.each([
  [{ openapi: ' 3.1.0 ' }, 'OpenAPI 3.1.0'],
  [{ openapi: 3, swagger: '2.0' }, 'Swagger 2.0'],
  [{ info: {}, item: [] }, 'Postman Collection'],
  [{ info: {}, paths: {} }, 'API spec 후보'],
  [{ info: {}, paths: [] }, undefined],
  [[{ openapi: '3.1.0' }], undefined],
])('recognises %j', (value, label) => {
  expect(detectApiSpec(value)?.label).toBe(label)
})

it('tells sizes in bytes, kilobytes and megabytes, and lines of every kind', () => {
  expect([1023, 1536, 3 * 1024 * 1024].map(formatByteCount)).toEqual([
    '1,023 B',
    '1.5 KB',
    '3.0 MB',
  ])
  expect(['', 'a', 'a\r\nb\rc\n'].map(countLines)).toEqual([0, 1, 4])
})
