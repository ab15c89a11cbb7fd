import { describe, expect, it } from 'vitest'
import { type HeaderEditRow, type ParameterEditRow, toParameterPayload } from '../rows.ts'
import { formBodyOf, writeForm } from './formBody.ts'
import { resolveAppliedHeaders } from './headers.ts'
import {
  appendPathParam,
  insertPathParamAfter,
  normalizeEndpointPath,
  removePathParam,
  renamePathParam,
  syncPathParamRows,
} from './pathTemplate.ts'
import { documentRequestUrl } from './requestUrl.ts'

const parameter = (key: string, value = '', enumValues = ''): ParameterEditRow => ({
  id: `row-${key}`,
  key,
  type: 'STRING',
  required: false,
  value,
  defaultValue: '',
  enumValues,
  description: '',
})

describe('a path template', () => {
  it.each([
    [normalizeEndpointPath('a//b///c/'), '/a/b/c/'],
    [appendPathParam('', ' a '), '/{a}'],
    [appendPathParam('/b/'), '/b/{}'],
    [insertPathParamAfter('{a}/b', 0), '/{a}/{}/b'],
    [removePathParam('/a/{b}/c', 0), '/a/c'],
    [removePathParam('/a-{b}', 0), '/a-'],
    [removePathParam('{a}', 0), '/'],
    [renamePathParam('/{a}/{ a }', 1, 'c$&'), '/{a}/{c$&}'],
    [renamePathParam('/{a}', 0, ' '), '/{}'],
    [renamePathParam('/{}', 0, 'b'), '/{b}'],
  ])('becomes %s', (path, expected) => {
    expect(path).toBe(expected)
  })

  it('has one row for each placeholder, which keeps what was written', () => {
    const rows = [parameter('b', '1'), parameter('c', '2')]
    const synced = syncPathParamRows('/{a}/{c}/{ d }', rows)
    expect(synced.map(({ key, value }) => [key, value])).toEqual([
      ['a', '1'],
      ['c', '2'],
      ['d', ''],
    ])
    expect(syncPathParamRows('/{a}/{c}/{d}', synced)).toBe(synced)
    expect(syncPathParamRows('/{c}', synced)).toEqual([rows[1]])
  })

  it.each([
    ['one typed in front', ['/{/{a}/{b}', '/{t/{a}/{b}', '/{t}/{a}/{b}'], ['', '1', '2']],
    ['a retyped brace', ['/{a/{b}', '/{a}/{b}'], ['1', '2']],
    ['cutting and pasting', ['', '/{b}/{a}'], ['2', '1']],
    ['a new name', ['/{}/{b}', '/{c}/{b}'], ['1', '2']],
    ['another path', ['', '/{c}'], ['']],
  ])('keeps each text at its parameter through %s', (_, paths, values) => {
    const first = [parameter('a', '1'), parameter('b', '2')]
    const last = paths.reduce<readonly ParameterEditRow[]>((rows, path) => {
      const fallen = first.filter(({ id }) => !rows.some((row) => row.id === id))
      return syncPathParamRows(path, rows, fallen)
    }, first)
    expect(last.map(({ value }) => value)).toEqual(values)
  })
})

describe('a request address', () => {
  const addressOf = (endpoint: string, rows: ParameterEditRow[], baseUrl: string | null = null) => {
    const parameters = toParameterPayload(rows)
    const isForPath = endpoint.includes('{')
    return documentRequestUrl({
      baseUrl,
      endpoint,
      pathParameters: isForPath ? parameters : [],
      queryParameters: isForPath ? [] : parameters,
    })
  }

  it('encodes sample values and leaves placeholders without one', () => {
    const rows = [
      parameter('a', ' x/y z '),
      parameter('b', '', '1, 2'),
      parameter('c'),
      parameter('d', '\ud83d'),
    ]
    expect(addressOf('/{ a }/{b}/{ c }/{d}/{e}', rows)).toBe('/x%2Fy%20z/1/{c}/%EF%BF%BD/{e}')
  })

  it('has one pair for each named parameter with a value', () => {
    const rows = [
      parameter('a', '1'),
      parameter('b', 'x y&'),
      parameter('c'),
      parameter(' ', '2'),
      parameter('a', '3'),
    ]
    expect(addressOf('', rows)).toBe('?a=3&b=x+y%26')
    expect(addressOf('', [parameter('a')])).toBe('')
  })

  it('shows what a call needs and nobody gave an example of', () => {
    const needed = (key: string, value = '') => ({ ...parameter(key, value), required: true })
    const rows = [needed('ip'), parameter('page'), needed('format', 'json'), needed('at[gte]')]
    expect(addressOf('', rows)).toBe('?ip={ip}&format=json&at%5Bgte%5D=%7Bat%5Bgte%5D%7D')
  })

  it('begins with the base address, where there is one', () => {
    const rows = [{ ...parameter('a'), defaultValue: '1' }]
    expect(addressOf('/{a}', rows)).toBe('/1')
    expect(addressOf('/b', rows, ' https://a.b/ ')).toBe('https://a.b/b?a=1')
  })
})

it("a document's headers take the place of the category's", () => {
  const header = (key: string, value: string): HeaderEditRow => ({
    id: key,
    key,
    value,
    description: '',
  })
  const applied = resolveAppliedHeaders(
    [header('X-A', '1'), header(' ', '2'), header('X-B', '3')],
    [header('X-C', '4'), header(' x-a ', '5')],
  )
  expect(applied.map(({ key, value, source }) => [key, value, source])).toEqual([
    ['x-a', '5', 'override'],
    ['X-B', '3', 'category'],
    ['X-C', '4', 'document'],
  ])
})

it('a form has every member of the JSON fields, as it was typed', () => {
  const headers = [{ key: 'Content-Type', value: 'application/x-www-form-urlencoded' }]
  const body = '{"2": "\\u0062", "1": 2.10, "code": "A", "code": [1e3, null], "in": {"x": true}}'
  const form = formBodyOf(headers, body)
  expect(form && writeForm(form, headers).body).toBe(
    '2=b&1=2.10&code=A&code=1e3&code=&in%5Bx%5D=true',
  )
})
