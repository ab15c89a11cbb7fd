import { describe, expect, it } from 'vitest'
import { diffMappings } from './comparison.ts'
import {
  createInterfaceField,
  createMappingRow,
  type InterfaceField,
  type InterfaceMappingRow,
  parseInterfaceContent,
  serializeInterfaceContent,
} from './content.ts'
import { mappingFieldPaths, mappingRowNumbers } from './mappingRows.ts'
import { editedSample, keepSamplesInStep } from './sample.ts'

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

  it.each<[string, readonly InterfaceMappingRow[], readonly InterfaceMappingRow[], string]>([
    [
      'a fixed value goes, and the others stay',
      [row(0, 'a'), ...fixedValues(4)],
      [row(0, 'a'), ...fixedValues(4).toSpliced(1, 1)],
      'a fixed0 -fixed1 fixed2 fixed3',
    ],
    [
      'what is gone stands where it was, with all below it',
      [row(0, 'a'), row(1, 'b'), row(1, 'c'), row(2, 'd'), row(1, 'e'), row(0, 'f')],
      [row(0, 'a'), row(1, 'b'), row(2, 'new'), row(1, 'e'), row(0, 'f')],
      'a .b +..new -.c -..d .e f',
    ],
    [
      'a new name is a change of the same row',
      [row(0, 'a'), row(1, 'b')],
      [{ ...row(0, 'renamed'), id: '0-a' }, row(1, 'b')],
      '-a +renamed .b',
    ],
    [
      'a row that was written again is the same, one that took a name is not',
      [row(0, 'a'), row(0, 'b'), row(0, 'c')],
      [{ ...row(0, 'A '), id: 'new' }, { ...row(0, 'c'), id: '0-b' }, row(0, 'd')],
      '-a +A  -b +c -c +d',
    ],
    [
      'a field below another parent has moved',
      [row(0, 'a'), row(1, 'x'), row(0, 'b')],
      [row(0, 'a'), row(0, 'b'), row(1, 'x')],
      'a -.x b +.x',
    ],
  ])('are compared: %s', (_, before, after, expected) => {
    const compared = diffMappings(before, structuredClone(after), 'source')
    const signs = { added: '+', removed: '-', same: '' }
    const words = compared.map(
      ({ kind, row: { depth, source, target } }) =>
        signs[kind] + '.'.repeat(depth) + (source.name || target.name),
    )
    expect(words.join(' ')).toBe(expected)
  })

  it('are compared however deep a stored text nests them', () => {
    const rows = Array.from({ length: 10_000 }, (_, depth) => row(depth, `${depth}`))
    expect(diffMappings(rows, rows, 'source')).toHaveLength(rows.length)
  })
})

/** Rows that the sender has no field for. */
function fixedValues(count: number): InterfaceMappingRow[] {
  return Array.from({ length: count }, (_, index) => ({
    ...row(0, ''),
    id: `fixed-${index}`,
    target: { ...createInterfaceField(), name: `fixed${index}` },
  }))
}

describe('a sample', () => {
  const rows = [
    row(0, 'orderNo'),
    row(0, 'receiver', { type: 'OBJECT' }),
    row(1, 'name'),
    row(0, 'items', { type: 'ARRAY' }),
    row(1, 'sku'),
    row(1, 'price', { type: 'DECIMAL' }),
  ]
  const typed = `{ "orderNo": "ORD-1", "traceId": 12345678901234567890, "receiver": null,
    "items": [{"sku": "A", "price": 100.50, "gift": true}, {"sku": "B", "price": 1e2}] }`
  const patch = (id: string, source: Partial<InterfaceField>) =>
    rows.map((one) => (one.id === id ? { ...one, source: { ...one.source, ...source } } : one))
  const edited = (after: readonly InterfaceMappingRow[], text = typed) =>
    editedSample('source', { rows, text }, after)

  it('is not touched by descriptions, rules, the other side and rows without a name', () => {
    const described = rows.map((one) => ({
      ...one,
      rule: 'x',
      source: { ...one.source, description: 'x', length: '9', required: true, primaryKey: true },
      target: { ...one.target, name: 'x', example: 'x' },
    }))
    expect(edited([...described, row(0, '')])).toBe(typed)
  })

  it.each<[string, readonly InterfaceMappingRow[], string, string]>([
    ['a name', patch('1-sku', { name: 'code' }), '"sku"', '"code"'],
    ['an example', patch('0-orderNo', { example: 'X' }), '"ORD-1"', '"X"'],
    ['a number', patch('1-price', { example: '7.00' }), '100.50|1e2', '7.00'],
    ['a type that fits', patch('1-price', { type: 'NUMBER' }), '', ''],
    ['another type', patch('1-price', { type: 'BOOLEAN' }), '100.50|1e2', 'false'],
    ['a list for a value', patch('0-orderNo', { type: 'ARRAY' }), '"ORD-1"', '[]'],
    ['a row that goes', rows.filter(({ id }) => id !== '1-price'), ',"price":(100.50|1e2)', ''],
    ['a new row', rows.toSpliced(5, 0, row(1, 'qty', { type: 'INT' })), ',"price"', ',"qty":0$&'],
    ['a row for what was there', [...rows, row(0, 'traceId')], '', ''],
    [
      'a name that was taken over',
      [row(0, 'sku'), ...patch('0-orderNo', { name: 'no' })],
      '^{"orderNo"',
      '{"sku":"","no"',
    ],
  ])('follows %s in every item, and nothing else changes', (_, after, old, now) => {
    const compact = (text: string) => text.replace(/\s/g, '')
    expect(compact(edited(after))).toBe(compact(typed).replace(new RegExp(old, 'g'), now))
  })

  it('that is empty gets all rows, one that is half typed waits', () => {
    const after = patch('1-price', { example: '100.50' })
    const whole = '{"orderNo":"","receiver":{"name":""},"items":[{"sku":"","price":100.50}]}'
    for (const text of ['', '{\n  \n}']) expect(edited(after, text).replace(/\s/g, '')).toBe(whole)
    expect(edited(after, '{"items":[]}').replace(/\s/g, '')).toBe(
      '{"items":[{"sku":"","price":100.50}]}',
    )
    expect(edited(after, '{"orderNo": "ha')).toBe('{"orderNo": "ha')
    expect(edited(patch('1-price', { name: 'cost' }), '')).toBe('')
  })

  it('keeps what a name only passes through, and is as before when an edit is taken back', () => {
    const requestSample = '{"id": 7.0, "idType": "A"}'
    let content = parseInterfaceContent(JSON.stringify({ requestMappings: rows, requestSample }))
    const inStep = keepSamplesInStep(content)
    const sampleAfter = (changes: Partial<typeof content>) => {
      content = inStep({ ...content, ...changes })
      return content.requestSample
    }
    const withRow = (name: string) => [...rows, { ...row(0, name), id: 'new' }]
    for (const name of ['i', 'id', 'idT']) sampleAfter({ requestMappings: withRow(name) })
    expect(sampleAfter({ requestMappings: withRow('idType') })).toBe(
      '{\n  "id": 7.0,\n  "idType": "A"\n}',
    )
    expect(sampleAfter({ requestMappings: rows })).toBe(requestSample)

    sampleAfter({ requestMappings: withRow('no') })
    sampleAfter({ requestSample: '{"no": 1.50}' })
    expect(sampleAfter({ requestMappings: withRow('number') })).toBe('{\n  "number": 1.50\n}')
  })
})
