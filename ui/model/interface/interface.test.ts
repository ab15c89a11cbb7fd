import { describe, expect, it } from 'vitest'
import { diffMappingRows, mappingRowSignatures, mappingRowsEqual } from './comparison.ts'
import {
  createInterfaceField,
  createMappingRow,
  type InterfaceField,
  type InterfaceMappingRow,
  parseInterfaceContent,
  serializeInterfaceContent,
} from './content.ts'
import { mappingFieldPaths, mappingRowNumbers } from './mappingRows.ts'
import { mappingRowsToSample } from './sample.ts'

const row = (
  depth: number,
  name: string,
  source: Partial<InterfaceField> = {},
): InterfaceMappingRow => ({
  ...createMappingRow(),
  id: `${depth}-${name}`,
  depth,
  source: { ...createInterfaceField(), name, ...source },
})

describe('stored content', () => {
  it.each([null, ' ', '{', '[]'])('%j opens as a new specification', (text) => {
    expect(parseInterfaceContent(text)).toMatchObject({
      version: 1,
      metadata: { method: 'POST', pattern: 'REST → REST', eventType: '실시간', eventMode: '동기' },
      sourceSystem: { name: '', protocol: 'HTTPS', adapter: 'REST', objectType: 'JSON' },
      requestHeaders: [],
      requestMappings: [{ depth: 0, rule: '그대로 전달' }],
      responseSample: '{\n  \n}',
    })
  })

  it('is read member by member, each with its default', () => {
    const content = parseInterfaceContent(
      JSON.stringify({
        version: 7,
        metadata: { pattern: '', method: ' ', schedule: 5 },
        sourceSystem: { protocol: ' HTTPS/patch ', name: '' },
        targetSystem: { protocol: '/GET' },
        requestHeaders: [{ id: 'a', required: 'true' }, 1],
        requestMappings: [{ depth: 2.7 }, { depth: 3 }, { depth: -1 }, { depth: 9, id: 'b' }],
        responseMappings: [],
      }),
    )
    expect(content).toMatchObject({
      version: 1,
      metadata: { pattern: '', method: 'PATCH', schedule: '' },
      sourceSystem: { protocol: 'HTTPS', name: '' },
      targetSystem: { protocol: 'HTTPS', name: '수신 시스템' },
      requestHeaders: [{ id: 'a', required: false }, { id: 'request-header-2' }],
      responseMappings: [],
    })
    expect(content.requestMappings.map(({ id, depth }) => [id, depth])).toEqual([
      ['request-1', 0],
      ['request-2', 1],
      ['request-3', 0],
      ['b', 1],
    ])
  })

  it('gives every row of a list an id of its own', () => {
    const rows = [{ id: 'request-2' }, {}, { id: 'a' }, { id: 'a' }]
    const content = parseInterfaceContent(JSON.stringify({ requestMappings: rows }))
    const ids = content.requestMappings.map(({ id }) => id)
    expect(ids).toEqual(['request-2', 'request-2-2', 'a', 'a-4'])
  })

  it('is written in one order and read back as it was', () => {
    const content = parseInterfaceContent('{"requestHeaders":[{"value":"a","name":"b"}]}')
    const text = serializeInterfaceContent({ ...content, version: 1 })
    expect(parseInterfaceContent(text)).toEqual(content)
    const { metadata, ...others } = content
    expect(serializeInterfaceContent({ ...others, metadata })).toBe(text)
    expect(text).toContain('{"id":"request-header-1","name":"b","value":"a","required":false')
  })
})

describe('mapping rows', () => {
  const rows = [row(0, 'a', { type: 'ARRAY' }), row(1, ''), row(2, 'b'), row(0, 'c'), row(1, 'd')]

  it('have numbers and paths', () => {
    expect(mappingRowNumbers(rows)).toEqual(['1', '1-1', '1-1-1', '2', '2-1'])
    expect(mappingFieldPaths(rows, 'source')).toEqual([
      'a',
      'a[].1-1번 필드',
      'a[].1-1번 필드.b',
      'c',
      'c.d',
    ])
  })

  it('make a sample that keeps typed values where there is no example', () => {
    const sampled = [
      row(0, 'a', { type: 'ARRAY' }),
      row(1, 'b', { type: 'INT' }),
      row(1, 'c', { type: 'DECIMAL' }),
      row(0, 'd', { example: ' x ' }),
      row(0, 'e', { type: 'OBJECT' }),
      row(0, 'f', { type: 'BOOLEAN' }),
    ]
    const previous = '{"a":[{"b":12345678901234567890,"c":"1"}],"d":"y","e":{"g":1},"h":2}'
    expect(mappingRowsToSample(sampled, 'source', previous).replace(/\s/g, '')).toBe(
      '{"a":[{"b":12345678901234567890,"c":0}],"d":"x","e":{"g":1},"f":false}',
    )
    expect(mappingRowsToSample([], 'source', ' ')).toBe('{}')
    expect(mappingRowsToSample(sampled, 'source', '{"d": "ha')).toBe('{"d": "ha')
  })

  it('are compared by id or by path', () => {
    const before = [row(0, 'a'), row(0, 'b'), row(0, 'c')]
    const after = [{ ...row(0, 'a'), id: 'new' }, { ...row(0, 'renamed'), id: '0-b' }, row(0, 'd')]
    const side = (list: readonly InterfaceMappingRow[]) => ({
      rows: list,
      signatures: mappingRowSignatures(list, 'source'),
    })
    const compared = diffMappingRows(side(before), side(after), mappingRowsEqual)
    expect(compared.map(({ key }) => key)).toEqual([
      'same-new-0',
      'removed-0-b-1',
      'added-0-b-1',
      'added-0-d-2',
      'removed-0-c-2',
    ])
  })
})
