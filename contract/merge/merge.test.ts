import { expect, it } from 'vitest'
import { fullDocuments } from '../../backend/testing/fullContents.ts'
import { type DocumentBodyInput, EMPTY_DOCUMENT } from '../api/documents.ts'
import type { BodyFieldRowBody } from '../api/rows.ts'
import { mergeCategory } from './mergeCategory.ts'
import { mergeDocument } from './mergeDocument.ts'
import { BLANK_SPECIFICATION } from './specification/blankSpecification.ts'
import { wordsWithout } from './words.ts'

/**
 * Rows as an outline: "order, id=7 #Number, lines" is `order` with `id`, whose example and description follow, and
 * `lines`. Blanks before a name are its depth.
 */
function fields(outline: string): readonly BodyFieldRowBody[] {
  const lines = outline === '' ? [] : outline.split(',')
  const depthOf = (line = '') => line.search(/\S/)
  return lines.map((line, sortOrder) => {
    const [, fieldName = '', exampleValue = '', description = ''] =
      /^ *(\w+|\[\])(?:=(\w+))?(?: #(\w+))?$/.exec(line) ?? []
    const depth = depthOf(line)
    const type = depthOf(lines[sortOrder + 1]) > depth ? 'OBJECT' : 'STRING'
    const unsaid = { required: false, defaultValue: '', enumValues: '', length: '' }
    return { fieldName, type, exampleValue, description, depth, sortOrder, ...unsaid }
  })
}

function outlineOf(rows: readonly BodyFieldRowBody[]): string {
  return rows
    .map(({ fieldName, exampleValue, description, depth }) => {
      const cells = [exampleValue && `=${exampleValue}`, description && ` #${description}`]
      return `${' '.repeat(depth)}${fieldName}${cells.join('')}`
    })
    .join()
}

const api: DocumentBodyInput = {
  ...EMPTY_DOCUMENT,
  documentType: 'API',
  method: 'GET',
  endpoint: '/orders',
  requestBodyFormat: 'JSON',
}

const withFields = (outline: string) => ({ ...api, requestFields: fields(outline) })

it.each([
  ['different cells of one row', 'a', 'a #M', 'a=T', 'a=T #M'],
  ['the same cell', 'a', 'a #M', 'a #T', 'a #M', 'told'],
  ['the same cell, to the same', 'a,b', 'a #X,b #M', 'a #X,b', 'a #X,b #M'],
  ['a renamed row that says nothing', 'a,b', 'c,b', 'a #T,b', 'c,b', 'told'],
  ['a row that the later side deleted', 'a,b', 'b', 'a #T,b', 'b', 'told'],
  ['a row that the earlier side deleted', 'a,b', 'a #M,b', 'b', 'a #M,b', 'told'],
  ['two new rows in one place', 'a,b', 'a,m,b', 'a,t,b', 'a,t,m,b'],
  ['a new row of one name', 'a', 'a,n=M', 'a,n #T', 'a,n=M #T'],
  ['rows that the later side moved', 'a,b,c', 'c,a,b', 'a,b,t,c', 'c,a,b,t'],
  ['rows that the earlier side moved', 'a,b,c', 'a,b,m,c', 'c,a,b', 'c,a,b,m'],
  ['rows that both moved', 'a,b,c', 'c,a,b', 'b,a,c', 'c,a,b', 'told'],
  ['a row taken below another', 'a,b, c', 'b, c, a', 'a #T,b, c', 'b, c, a #T'],
  ['a row taken below another by the earlier side', 'a,b, c', 'a #M,b, c', 'b, c, a', 'b, c, a #M'],
  ['rows that were wrapped', 'a,b', 'w, a, b', 'a #T,b', 'w, a #T, b'],
  ['a row changed while it was wrapped', 'a,b', 'w, a=M, b', 'a #T,b', 'w, a=M #T, b'],
  ['rows that were unwrapped', 'w, a, b', 'a,b', 'w, a, b #T', 'a,b #T'],
  ['rows taken below each other', 'a, x,b, y', 'b, y, a,  x', 'a, x, b,  y', 'b, y, a,  x', 'told'],
  ['a plain value of the earlier side', 'o, a, b', 'o, a #M, b', 'o=T', 'o, a #M, b', 'told'],
  ['a plain value of the later side', 'o, a, b', 'o=M', 'o, a #T, b', 'o=M', 'told'],
  ['a new row in what became a plain value', 'o, a', 'o=M', 'o, a, t', 'o=M', 'told'],
  ['a row taken into what became one', 'o, x,a', 'o=M,a', 'o, x, a', 'o=M,a', 'told'],
  ['a new row in what became a list', 'o, t', '[], o,  t', 'o #T, t,t', '[], o #T,  t', 'told'],
  ['a row taken out of it', 'o, a, b', '[], o,  a,  b', 'o, b,a', '[], o,  a,  b', 'told'],
  ['one changed meanwhile', 'o, a, b', '[], o,  a,  b', 'o, b,a #T', '[], o,  a,  b', 'told'],
  [
    'a row that one side moved and the other deleted',
    'a,b, c',
    'b, c, a',
    'b, c',
    'b, c, a',
    'told',
  ],
  [
    'a row taken into what the earlier side deleted',
    'o, x,a',
    'o, x, a',
    'a #T',
    'o, x, a #T',
    'told',
  ],
  ['a row taken into what the later side deleted', 'o, x,a', 'a #M', 'o, x, a', 'a #M', 'told'],
  ['a plain value beside its description', 'o, a', 'o #M, a', 'o=T', 'o=T #M'],
  [
    'several objects renamed at once',
    'o, a, b,p, c',
    'm, a, b,n, c',
    'o, a #T, b,p #T, c #T',
    'm, a #T, b,n #T, c #T',
  ],
  [
    'an object renamed and changed beside a deleted one',
    'x, c,o, a, b',
    'm #M, a, b, m',
    'x, c,o, a, b #T',
    'm #M, a, b #T, m',
  ],
  [
    'an object renamed and changed beside a new one',
    'o, a, b',
    'x, c,m #M, a, b, m',
    'o, a, b #T',
    'x, c,m #M, a, b #T, m',
  ],
  [
    'an object in the place of a deleted one',
    'o, a, b, c',
    'm, a, x, y',
    'o, a, b, c, t',
    'm, a, x, y',
    'told',
  ],
  [
    'an object taken out of one like it',
    'o, a, b, p,  a,  b',
    'a,b,p, a, b',
    'o, a, b, p,  a,  b #T',
    'a,b,p, a, b #T',
  ],
  [
    'an object wrapped in one like it',
    'a,b,p, a, b',
    'o, a, b, p,  a,  b',
    'a,b,p, a, b #T',
    'o, a, b, p,  a,  b #T',
  ],
  [
    'names in another spelling',
    'order_id,o, is_paid',
    'orderId,o, isPaid',
    'order_id #T,o, is_paid #T',
    'orderId #T,o, isPaid #T',
  ],
  [
    'names that the earlier side spelled anew',
    'order_id,o, is_paid',
    'order_id #M,o, is_paid #M',
    'orderId,o, isPaid',
    'orderId #M,o, isPaid #M',
  ],
  ['two names that differ only in spelling', 'a_b,ab', 'a_b #M,ab', 'a_b,ab #T', 'a_b #M,ab #T'],
  ['the same name twice', 'a #1,a #2', 'a #1,a #M', 'a #T,a #2', 'a #T,a #M'],
])('merges %s', (_, base, mine, theirs, merged, told?: string) => {
  const { content, replaced } = mergeDocument(
    withFields(base),
    withFields(mine),
    withFields(theirs),
  )
  expect(outlineOf(content.requestFields)).toBe(merged)
  expect(replaced).toEqual(told ? ['requestFields'] : [])
  expect(content.requestFields).toEqual(fields(merged))
})

const { json, xml, text, specification } = fullDocuments
const withFirst = <Row extends object>(rows: readonly Row[], change: Partial<Row>) =>
  rows.map((row, index) => (index === 0 ? { ...row, ...change } : row))
const described = { pathParameters: withFirst(json.pathParameters, { description: 'M' }) }
const renamed = { keyName: 'other' }
const parameters = (keyName: string, description: string) => ({
  endpoint: `/orders/{${keyName}}`,
  pathParameters: withFirst(json.pathParameters, { keyName, description }),
  queryParameters: withFirst(json.queryParameters, { keyName, description }),
})
const limits = { defaultValue: 'A', enumValues: 'A, B' }
const header = (keyName: string, valueExample = 'x') => ({ keyName, valueExample, description: '' })
const headers = (...rows: readonly ReturnType<typeof header>[]) => ({
  headers: rows.map((row, sortOrder) => ({ ...row, sortOrder })),
})
const errors = (outlines: Readonly<Record<number, string>>, title = 'Error') => ({
  errorResponses: Object.entries(outlines).map(([code, outline], sortOrder) => ({
    statusCode: Number(code),
    title,
    description: '',
    fields: fields(outline),
    bodyRaw: '',
    sortOrder,
  })),
})
const errorWith = (rows: readonly BodyFieldRowBody[]) => ({
  errorResponses: withFirst(errors({ 401: '' }).errorResponses, { fields: rows }),
})
const codeless = (...titles: readonly string[]) => ({
  errorResponses: titles.map((title, sortOrder) => ({
    statusCode: null,
    title,
    description: '',
    fields: [],
    bodyRaw: '',
    sortOrder,
  })),
})
const request = (outline: string, requestBodyRaw: string) => ({
  requestFields: fields(outline),
  requestBodyRaw,
})
const { requestBodyFormat, requestBodyRaw, requestFields } = xml
const xmlRequest = { requestBodyFormat, requestBodyRaw, requestFields }
const { responseBodyFormat, responseBodyRaw, responseFields } = xml
const xmlResponse = { responseBodyFormat, responseBodyRaw, responseFields }
const list = (exampleValue: string) =>
  withFirst(fields('l'), { type: 'ARRAY' as const, exampleValue })
const guide = (content: string) => ({ content })
const wholeBody = (fieldName: string, description = '') => ({
  requestFields: withFirst(fields('a'), { fieldName, description }),
  requestBodyRaw: '"whole"',
})
/** As the editor writes what lies between two other blocks. */
const textBlock = (html: string) =>
  `<section data-text-block="rich"><div data-text-role="rich">${html}</div></section>`
const calloutWith = (title: string) =>
  `<section data-text-block="callout"><div data-text-role="callout-header"><h3>${title}</h3></div></section>`
const callout = calloutWith('t')
const specify = (members: object) => ({ content: JSON.stringify(members) })
const mapping = (id: string, name: string, type = 'STRING', rule = '') => ({
  ...{ id, depth: 0, source: { name, type }, rule, target: { name, type: 'STRING' } },
})
const sample = (json: string) => specify({ requestSample: json })
const saying = (description: string) => ({
  description,
  queryParameters: withFirst(json.queryParameters, { description }),
})

interface Case {
  readonly of: DocumentBodyInput
  /** What each state has in place of that. */
  readonly base?: Partial<DocumentBodyInput>
  readonly mine: Partial<DocumentBodyInput>
  readonly theirs: Partial<DocumentBodyInput>
  readonly merged: Partial<DocumentBodyInput>
  readonly replaced?: readonly (keyof DocumentBodyInput)[]
}

const CASES: Readonly<Record<string, Case>> = {
  'title, method and path one by one': {
    of: json,
    mine: { title: 'M', endpoint: '/m/{pathId}' },
    theirs: { title: 'T', method: 'PUT' },
    merged: { title: 'M', endpoint: '/m/{pathId}', method: 'PUT' },
    replaced: ['title'],
  },
  'texts that the earlier side only calls deprecated': {
    of: json,
    base: saying('a'),
    mine: saying('M'),
    theirs: saying('Deprecated. a'),
    merged: saying('Deprecated. M'),
  },
  'texts that both changed, one of them deprecated': {
    of: json,
    base: saying('Deprecated. a'),
    mine: saying('Deprecated. M'),
    theirs: saying('T'),
    merged: saying('Deprecated. M'),
    replaced: ['description', 'queryParameters'],
  },
  'a row that the earlier side deleted and the later one called deprecated': {
    of: json,
    base: saying('a'),
    mine: saying('Deprecated. a'),
    theirs: { queryParameters: [] },
    merged: saying('Deprecated. a'),
    replaced: ['queryParameters'],
  },
  'a row that the later side deleted and the earlier one called deprecated': {
    of: json,
    base: saying('a'),
    mine: { queryParameters: [] },
    theirs: saying('Deprecated. a'),
    merged: { ...saying('Deprecated. a'), queryParameters: [] },
    replaced: ['queryParameters'],
  },
  'a described plain value that became an object': {
    of: { ...api, ...wholeBody('=') },
    mine: wholeBody('=', 'M'),
    theirs: request('a,b', '{}'),
    merged: wholeBody('=', 'M'),
    replaced: ['requestFields'],
  },
  'a new field of an object that became a plain value': {
    of: { ...api, ...request('a,b', '{}') },
    mine: wholeBody('='),
    theirs: request('a,b,t', '{}'),
    merged: wholeBody('='),
    replaced: ['requestFields'],
  },
  'a described object that became a list': {
    of: { ...api, ...request('a,b', '{}') },
    mine: request('a,b #M', '{}'),
    theirs: wholeBody('[]'),
    merged: request('a,b #M', '{}'),
    replaced: ['requestFields'],
  },
  'a described plain value of an error that became an object': {
    of: { ...api, ...errorWith(wholeBody('=').requestFields) },
    mine: errorWith(wholeBody('=', 'M').requestFields),
    theirs: errorWith(fields('a,b')),
    merged: errorWith(wholeBody('=', 'M').requestFields),
    replaced: ['errorResponses'],
  },
  'a described body of an error that became a list': {
    of: { ...api, ...errorWith(fields('a,b')) },
    mine: errorWith(fields('[], a, b')),
    theirs: errorWith(fields('a #T,b,t')),
    merged: errorWith(fields('[], a #T, b')),
    replaced: ['errorResponses'],
  },
  'error responses without a code by what stands in its place': {
    of: { ...api, ...codeless('4XX: Client errors') },
    mine: codeless('4XX: All client errors', '5XX: Server errors', 'default: Others'),
    theirs: codeless('4XX: Client errors', '요청 제한', '5xx 장애'),
    merged: codeless(
      '4XX: All client errors',
      '요청 제한',
      '5XX: Server errors',
      'default: Others',
    ),
    replaced: ['errorResponses'],
  },
  'an error response without a code that got another title': {
    of: { ...api, ...codeless('Denied') },
    mine: codeless('Refused'),
    theirs: codeless('Denied', 'Closed'),
    merged: codeless('Refused', 'Closed'),
  },
  'a path parameter that got another name': {
    of: json,
    mine: described,
    theirs: { endpoint: '/t/{other}', pathParameters: withFirst(json.pathParameters, renamed) },
    merged: {
      endpoint: '/t/{other}',
      pathParameters: withFirst(described.pathParameters, renamed),
    },
  },
  'parameters in another spelling': {
    of: json,
    base: parameters('order_id', ''),
    mine: parameters('orderId', ''),
    theirs: parameters('order_id', 'T'),
    merged: parameters('orderId', 'T'),
  },
  'new limits beside an example': {
    of: json,
    base: request('a', '{\n  "a": "A"\n}'),
    mine: {
      queryParameters: withFirst(json.queryParameters, limits),
      requestFields: withFirst(fields('a'), { ...limits, length: '5' }),
    },
    theirs: {
      queryParameters: withFirst(json.queryParameters, { exampleValue: 'T' }),
      ...request('a=T', '{\n  "a": "T"\n}'),
    },
    merged: {
      queryParameters: withFirst(json.queryParameters, { ...limits, exampleValue: 'T' }),
      requestFields: withFirst(fields('a=T'), { ...limits, length: '5' }),
      requestBodyRaw: '{\n  "a": "T"\n}',
    },
  },
  'a path parameter that lost its place': {
    of: json,
    mine: described,
    theirs: { endpoint: '/t', pathParameters: [] },
    merged: { endpoint: '/t', pathParameters: [] },
    replaced: ['pathParameters'],
  },
  'a place that would lose its path parameter': {
    of: json,
    mine: { endpoint: '/m/{pathId}' },
    theirs: { endpoint: '/t', pathParameters: [] },
    merged: { endpoint: '/m/{pathId}' },
    replaced: ['endpoint'],
  },
  'the example of merged fields': {
    of: json,
    base: request('a,b', '{ "typed": "by hand" }'),
    mine: request('a=M,b', ''),
    theirs: request('a,b=T', ''),
    merged: request('a=M,b=T', '{\n  "a": "M",\n  "b": "T"\n}'),
  },
  'a list of values that the earlier side made one of objects': {
    of: json,
    base: { requestFields: list('[1]') },
    mine: { requestFields: list('[2]') },
    theirs: { requestFields: [...list(''), ...fields('l, a').slice(1)] },
    merged: { requestFields: list('[2]') },
    replaced: ['requestFields'],
  },
  'error responses by code, and their fields by row': {
    of: json,
    base: errors({ 400: 'code,text', 500: '' }),
    mine: errors({ 400: 'code #M,text', 409: 'm', 500: '' }),
    theirs: errors({ 400: 'code,text #T' }),
    merged: errors({ 400: 'code #M,text #T', 409: 'm' }),
  },
  'XML that both changed': {
    of: xml,
    mine: { requestBodyRaw: '<m/>' },
    theirs: { requestBodyRaw: '<t/>', title: 'T' },
    merged: { requestBodyRaw: '<m/>', title: 'T' },
    replaced: ['requestBodyRaw'],
  },
  'headers that both began without a key yet': {
    of: json,
    base: headers(header('A')),
    mine: headers(header('A'), header('', 'M')),
    theirs: headers(header('A'), header('', 'T')),
    merged: headers(header('A'), header('', 'T'), header('', 'M')),
  },
  'a header that one gave its key and the other a description': {
    of: json,
    base: headers(header('')),
    mine: headers(header('M')),
    theirs: headers({ ...header(''), description: 'T' }),
    merged: headers({ ...header('M'), description: 'T' }),
  },
  'another format, with its Content-Type': {
    of: json,
    base: headers(header('A'), header('Content-Type', 'text/json')),
    mine: headers(header('A', 'M'), header('Content-Type', 'text/json')),
    theirs: { ...xmlRequest, ...headers(header('A'), header('Content-Type', 'text/xml')) },
    merged: { ...xmlRequest, ...headers(header('A', 'M'), header('Content-Type', 'text/xml')) },
  },
  'another format below a changed Content-Type': {
    of: json,
    base: headers(header('Content-Type')),
    mine: headers(header('Content-Type', 'M')),
    theirs: { ...xmlRequest, ...headers(header('Content-Type', 'text/xml')) },
    merged: headers(header('Content-Type', 'M')),
    replaced: ['requestBodyRaw'],
  },
  'another format of the response below a field of an error': {
    of: json,
    base: errors({ 400: 'a' }),
    mine: errors({ 400: 'a #M' }),
    theirs: { ...xmlResponse, ...errors({ 400: '' }) },
    merged: errors({ 400: 'a #M' }),
    replaced: ['responseBodyRaw'],
  },
  'another format below changed fields': {
    of: json,
    mine: { requestFields: fields('m') },
    theirs: xmlRequest,
    merged: { requestFields: fields('m') },
    replaced: ['requestBodyRaw'],
  },
  'another format of the response below a renamed error': {
    of: json,
    base: errors({ 400: 'a' }),
    mine: errors({ 400: 'a' }, 'M'),
    theirs: { ...xmlResponse, ...errors({ 400: '' }) },
    merged: { ...xmlResponse, ...errors({ 400: '' }, 'M') },
  },
  'blocks of a guide': {
    of: text,
    base: guide('<h2>a</h2><p>b</p><ul><li>c</li></ul>'),
    mine: guide('<h2>a</h2><p>M</p><p>m</p><ul><li>c</li></ul>'),
    theirs: guide('<p>t</p><h2>a</h2><p>b</p><ul><li>T</li></ul>'),
    merged: guide('<p>t</p><h2>a</h2><p>M</p><p>m</p><ul><li>T</li></ul>'),
  },
  'a block of a guide that both changed': {
    of: text,
    base: guide('<p>a</p><p>b</p>'),
    mine: guide('<p>a</p><p>M</p>'),
    theirs: guide('<p>T</p><p>t</p>'),
    merged: guide('<p>T</p><p>M</p>'),
    replaced: ['content'],
  },
  'a block that both changed, beside a new one': {
    of: text,
    base: guide('<p>Orders are made</p>'),
    mine: guide('<p>Orders are made M</p>'),
    theirs: guide('<p>t</p><p>Orders are made T</p>'),
    merged: guide('<p>t</p><p>Orders are made M</p>'),
    replaced: ['content'],
  },
  'paragraphs of one text block': {
    of: text,
    base: guide(`${textBlock('<h2>a</h2><p>b</p><p>c</p>')}<hr>`),
    mine: guide(`${textBlock('<h2>a</h2><p>M</p><p>c</p>')}<hr>`),
    theirs: guide(`${textBlock('<h2>a</h2><p>b</p><p>T</p><p>t</p>')}<p>n</p><hr>`),
    merged: guide(`${textBlock('<h2>a</h2><p>M</p><p>T</p><p>t</p>')}<p>n</p><hr>`),
  },
  'a guide without text blocks that one side saved in the block editor': {
    of: text,
    base: guide('a\n\nb'),
    mine: guide(textBlock('<p>a</p><p>b</p><p>m</p>')),
    theirs: guide('T\n\nb'),
    merged: guide(textBlock('<p>T</p><p>b</p><p>m</p>')),
  },
  'bare text that both saved in the block editor': {
    of: text,
    base: guide('<b>a</b> b'),
    mine: guide(textBlock('<p><strong>a</strong> b</p><p>m</p>')),
    theirs: guide(`${callout}${textBlock('<p><strong>a</strong> b</p>')}`),
    merged: guide(`${callout}${textBlock('<p><strong>a</strong> b</p><p>m</p>')}`),
  },
  'a changed text block below a new block of another kind': {
    of: text,
    base: guide(textBlock('<p>a</p>')),
    mine: guide(textBlock('<p>a</p><p>m</p>')),
    theirs: guide(`${callout}${textBlock('<p>T</p>')}`),
    merged: guide(`${callout}${textBlock('<p>T</p><p>m</p>')}`),
  },
  'a paragraph that moved, and a new one in its place': {
    of: text,
    base: guide(`${textBlock('<p>a</p>')}${callout}${textBlock('<p>b</p>')}`),
    mine: guide(`${textBlock('<p>a</p>')}${callout}${textBlock('<p>b M</p>')}`),
    theirs: guide(`${textBlock('<p>a</p><p>b</p>')}${callout}${textBlock('<p>t</p>')}`),
    merged: guide(`${textBlock('<p>a</p><p>b M</p>')}${callout}${textBlock('<p>t</p>')}`),
  },
  'a changed block below a deleted one of its kind': {
    of: text,
    base: guide(calloutWith('before the call') + calloutWith('after the call')),
    mine: guide(calloutWith('before the call M') + calloutWith('after the call')),
    theirs: guide(calloutWith('T after the call')),
    merged: guide(calloutWith('before the call M') + calloutWith('T after the call')),
    replaced: ['content'],
  },
  'a guide whose tags don’t fit together': {
    of: text,
    base: guide('<p>a<div>b</p>'),
    mine: guide('<p>M</p><p>b</p>'),
    theirs: guide('<p>a</p><p>T</p>'),
    merged: guide('<p>M</p><p>b</p>'),
    replaced: ['content'],
  },
  'mapping rows by id and by names, cell by cell': {
    of: specification,
    base: specify({ requestMappings: [mapping('1', 'a'), mapping('', 'b')] }),
    mine: specify({ requestMappings: [mapping('1', 'm'), mapping('9', 'b', 'INT')] }),
    theirs: specify({
      requestMappings: [mapping('1', 'a', 'INT'), mapping('2', 'b', 'STRING', 'T')],
    }),
    merged: specify({ requestMappings: [mapping('1', 'm', 'INT'), mapping('2', 'b', 'INT', 'T')] }),
  },
  'a mapping row that was renamed while it was taken below another': {
    of: specification,
    base: specify({ requestMappings: [mapping('1', 'a'), mapping('2', 'b')] }),
    mine: specify({ requestMappings: [mapping('1', 'a'), { ...mapping('2', 'm'), depth: 1 }] }),
    theirs: specify({ requestMappings: [mapping('1', 'a'), mapping('2', 'b', 'INT')] }),
    merged: specify({
      requestMappings: [mapping('1', 'a'), { ...mapping('2', 'm', 'INT'), depth: 1 }],
    }),
  },
  'what an editor filled into a blank specification': {
    of: specification,
    base: { content: '' },
    mine: specify({
      ...BLANK_SPECIFICATION,
      requestMappings: [mapping('', '', 'STRING', '그대로 전달')],
    }),
    theirs: { title: 'T' },
    merged: { title: 'T' },
  },
  'samples by member, with all digits': {
    of: specification,
    base: sample('{"id": 12345678901234567890, "lines": [{"a": 1}]}'),
    mine: sample('{"id": 12345678901234567890, "lines": [{"a": 1, "m": 1.0}]}'),
    theirs: sample('{"id": 12345678901234567891, "lines": [{"a": 2}]}'),
    merged: sample(
      '{\n  "id": 12345678901234567891,\n  "lines": [\n    {\n      "a": 2,\n      "m": 1.0\n    }\n  ]\n}',
    ),
  },
  'samples with fields that each side has renamed, and a value that was typed': {
    of: specification,
    base: specify({
      requestMappings: [mapping('1', 'a', 'ARRAY'), { ...mapping('2', 'b'), depth: 1 }],
      requestSample: '{"a": [{"b": 1}]}',
    }),
    mine: specify({
      requestMappings: [mapping('1', 'm', 'ARRAY'), { ...mapping('2', 'b'), depth: 1 }],
      requestSample: '{"m": [{"b": 12345678901234567890}]}',
    }),
    theirs: specify({
      requestMappings: [mapping('1', 'a', 'ARRAY'), { ...mapping('2', 't'), depth: 1 }],
      requestSample: '{"a": [{"t": 1}]}',
    }),
    merged: specify({
      requestMappings: [mapping('1', 'm', 'ARRAY'), { ...mapping('2', 't'), depth: 1 }],
      requestSample: '{\n  "m": [\n    {\n      "t": 12345678901234567890\n    }\n  ]\n}',
    }),
  },
  'a field that gets the name of a member that was typed': {
    of: specification,
    base: specify({ requestMappings: [mapping('1', 'a')], requestSample: '{"a": 1}' }),
    mine: specify({ requestMappings: [mapping('1', 'a')], requestSample: '{"a": 1, "t": "M"}' }),
    theirs: specify({ requestMappings: [mapping('1', 't')], requestSample: '{"t": 1}' }),
    merged: specify({
      requestMappings: [mapping('1', 't')],
      requestSample: '{\n  "a": 1,\n  "t": "M"\n}',
    }),
  },
  'samples with two fields that have swapped their names': {
    of: specification,
    base: specify({
      requestMappings: [mapping('1', 'a'), mapping('2', 'b')],
      requestSample: '{"a": 1, "b": 2}',
    }),
    mine: specify({
      requestMappings: [mapping('1', 'b'), mapping('2', 'a')],
      requestSample: '{"b": 1, "a": 2}',
    }),
    theirs: specify({
      requestMappings: [mapping('1', 'a'), mapping('2', 'b')],
      requestSample: '{"a": 1, "b": 3}',
    }),
    merged: specify({
      requestMappings: [mapping('1', 'b'), mapping('2', 'a')],
      requestSample: '{\n  "b": 1,\n  "a": 3\n}',
    }),
  },
  'a new name for a field that the earlier side has deleted': {
    of: specification,
    base: specify({ requestMappings: [mapping('1', 'a')], requestSample: '{"a": 1}' }),
    mine: specify({ requestMappings: [mapping('1', 'm')], requestSample: '{"m": 1}' }),
    theirs: specify({ requestMappings: [], requestSample: '{}' }),
    merged: specify({ requestMappings: [mapping('1', 'm')], requestSample: '{\n  "m": 1\n}' }),
    replaced: ['content'],
  },
  'a new name beside a sample that is no JSON': {
    of: specification,
    base: specify({ requestMappings: [mapping('1', 'a')], requestSample: '{ }' }),
    mine: specify({ requestMappings: [mapping('1', 'm')], requestSample: '{ }' }),
    theirs: specify({ requestMappings: [mapping('1', 'a')], requestSample: '<t/>' }),
    merged: specify({ requestMappings: [mapping('1', 'm')], requestSample: '<t/>' }),
  },
  'samples that are lists': {
    of: specification,
    base: sample('[{"a": 1, "b": 1}]'),
    mine: sample('[{"a": 2, "b": 1}]'),
    theirs: sample('[{"a": 1, "b": 2}]'),
    merged: sample('[\n  {\n    "a": 2,\n    "b": 2\n  }\n]'),
  },
  'a sample that is no JSON': {
    of: specification,
    base: sample('{"a": 1}'),
    mine: sample('{"a": 1, "m"'),
    theirs: sample('{"a": 2}'),
    merged: sample('{"a": 1, "m"'),
    replaced: ['content'],
  },
  'documents of two types': {
    of: json,
    mine: { title: 'M' },
    theirs: { ...text, title: json.title },
    merged: { ...text, title: 'M' },
  },
  'a document that the later side describes for the first time': {
    of: { ...EMPTY_DOCUMENT, documentType: 'API' },
    mine: {
      title: 'M',
      method: json.method,
      endpoint: json.endpoint,
      ...errors({ 409: '', 410: '' }),
    },
    theirs: { ...json, ...errors({ 409: 'code #T' }) },
    merged: { ...json, title: 'M', ...errors({ 409: 'code #T', 410: '' }) },
    replaced: ['title'],
  },
}

it.each(Object.entries(CASES))('merges %s', (_, { of, base, mine, theirs, merged, replaced }) => {
  const before = { ...of, ...base }
  const result = mergeDocument(before, { ...before, ...mine }, { ...before, ...theirs })
  expect(result).toEqual({ content: { ...before, ...merged }, replaced: replaced ?? [] })
})

/** What an old text becomes when somebody opens and saves it. */
const RESAVED: Readonly<Record<string, readonly [old: string, saved: string]>> = {
  'marks for text': ['# a\n**b** & c', '<h1>a</h1><p><strong>b</strong> &amp; c</p>'],
  'other tags for the same': [
    '<h4>a</h4>\n<p class="lead"><b>b</b><br><i>c</i>&nbsp;d</p>',
    '<h3>a</h3><p><strong>b</strong><br /><em>c</em> d</p>',
  ],
  'bare text': ['<b>a</b> b<hr>c', '<p><strong>a</strong> b</p><hr><p>c</p>'],
  'links without a target': [
    '<p><a href="https://a.b">a</a></p>',
    '<p><a href="https://a.b" target="_blank" rel="noreferrer">a</a></p>',
  ],
}

it.each(Object.entries(RESAVED))('knows a tidied guide with %s', (_, [old, saved]) => {
  const category = { name: 'a', baseUrl: null, headers: [], guideContent: old }
  const theirs = { ...category, guideContent: '<p>T</p>' }
  const mine = { ...category, name: 'M', guideContent: saved }
  expect(mergeCategory(category, mine, theirs)).toEqual({
    content: { ...theirs, name: 'M' },
    replaced: [],
  })
})

it('knows an API document that was saved without a change', () => {
  const rows = fields('o, a')
  const old = {
    ...api,
    requestFields: withFirst(rows, { exampleValue: '{}' }),
    requestBodyRaw: '{}',
  }
  const saved = { ...old, requestFields: rows, requestBodyRaw: '{\n  "o": {}\n}' }
  const theirs = { ...old, requestFields: withFirst(rows, { type: 'ARRAY', exampleValue: '[]' }) }
  expect(mergeDocument(old, saved, theirs)).toEqual({ content: theirs, replaced: [] })
})

it('takes a text that was only laid out anew for the same, if asked to', () => {
  const [old, anew, theirs] = ['a b', 'a\n\nb', 'T'].map((description) => ({ ...api, description }))
  if (!old || !anew || !theirs) return
  expect(mergeDocument(old, anew, theirs, wordsWithout('ALL')).content).toEqual(theirs)
  expect(mergeDocument(old, anew, theirs).content).toEqual(anew)
})
