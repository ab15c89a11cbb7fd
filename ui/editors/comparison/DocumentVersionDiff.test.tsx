import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { cloneElement } from 'react'
import { afterEach, expect, it } from 'vitest'
import type { DocumentVersionDetail } from '../../../contract/api/documents.ts'
import { sampleInterface } from '../sheet/sampleInterface.ts'
import { aField, aHeader, anError, aParameter, aVersion } from '../sheet/sampleVersions.ts'
import { blankSnapshot, DocumentVersionDiff } from './DocumentVersionDiff.tsx'
import type { DiffPlace } from './diffPlaces.ts'

afterEach(cleanup)

type Values = Partial<DocumentVersionDetail>

/** What is marked, from top to bottom, without the chips. */
function marks(): string[] {
  return [...document.querySelectorAll('.review-diff-added, .review-diff-removed')].map((mark) => {
    const copy = mark.cloneNode(true) as Element
    copy.querySelector('.review-chip')?.remove()
    const cells = copy.matches('tr') ? [...copy.children] : [copy]
    const sign = mark.matches('.review-diff-added') ? '+' : '-'
    return sign + cells.map((cell) => cell.textContent).join('|')
  })
}

function compare(before: Values | null, after: Values, place?: DiffPlace): string[] {
  const previous = before && aVersion(1, before)
  render(
    <DocumentVersionDiff current={aVersion(2, after)} {...{ previous, place }} contextLabel="" />,
  )
  return marks()
}

const FULL: Values = {
  description: 'About',
  queryParameters: [aParameter('size', { required: true })],
  headers: [aHeader('Accept')],
  requestFields: [aField('id')],
  requestBodyRaw: '{}',
  errorResponses: [anError(null)],
}

const anInterface = (content: object): Values => ({
  documentType: 'INTERFACE',
  content: JSON.stringify({ requestMappings: [], responseMappings: [], ...content }),
})

const COUNTRIES = Array.from({ length: 30 }, (_, index) => `C${index}`)

it.each<[string, Values | null, Values, string[]]>([
  ['nothing without an earlier state', null, FULL, []],
  ['nothing of an equal one', FULL, FULL, []],
  ['the method', { method: 'GET' }, {}, ['-GET', '+POST']],
  ['a description that is gone', { description: 'Old' }, {}, ['-Old']],
  ['own headers only', { headers: [aHeader('A')], documentHeaders: [] }, {}, []],
  [
    'a default value, which has no column',
    { queryParameters: [aParameter('size', { defaultValue: '20', enumValues: '20, 50' })] },
    { queryParameters: [aParameter('size', { defaultValue: '50', enumValues: '20, 50' })] },
    ['-size|STRING|선택|-|-기본값 20', '+size|STRING|선택|-|-기본값 50'],
  ],
  [
    'the length, the enumeration and the parent of a field',
    { requestFields: [aField('a'), aField(' x', { length: '2' }), aField('b')] },
    { requestFields: [aField('a'), aField('b'), aField(' x', { enumValues: 'Y' })] },
    ['-x|STRING|선택|-|-enum -길이 2상위 필드 a', '+x|STRING|선택|-|-enum Y길이 -상위 필드 b'],
  ],
  [
    'the one new value of a long enumeration',
    { requestFields: [aField('country', { enumValues: COUNTRIES.join(', ') })] },
    { requestFields: [aField('country', { enumValues: [...COUNTRIES, 'XK'].join(', ') })] },
    ['-country|STRING|선택|-|-enum 30개 항목', '+country|STRING|선택|-|-enum XK 외 30개'],
  ],
  [
    'the description of an XML node as it was typed',
    { responseBodyRaw: '<a>\n<b/>\n</a>' },
    {
      responseBodyRaw:
        '<a>\n<!-- The element b: unique -&#45; id &lt;b&gt; -->\n<b/>\n<!-- &lt; -->\n</a>',
    },
    ['+<!-- The element b: unique -- id <b> -->', '+<!-- &lt; -->'],
  ],
  [
    'the field in which two error responses differ',
    { errorResponses: [{ ...anError(400), fields: [aField('code'), aField('text')] }] },
    { errorResponses: [{ ...anError(400), fields: [aField('code'), aField('note')] }] },
    [
      '-400오류 응답필드 2개',
      '+400오류 응답필드 2개',
      '+note|STRING|선택|-|-',
      '-text|STRING|선택|-|-',
    ],
  ],
  [
    'all that a new parameter and a field that is gone hold',
    {
      requestFields: [aField('a'), { ...aField('x', { length: '2', enumValues: 'Y' }), depth: 1 }],
    },
    {
      queryParameters: [aParameter('size', { defaultValue: '20', enumValues: '20, 50' })],
      requestFields: [aField('a')],
    },
    [
      '-0개',
      '+1개',
      '+size|STRING|선택|-|-기본값 20enum 20, 50',
      '-x|STRING|선택|-|-enum Y길이 2상위 필드 a',
    ],
  ],
  [
    'the bodies of error responses that came and went',
    { errorResponses: [{ ...anError(400), fields: [aField('code')] }] },
    { errorResponses: [{ ...anError(500), bodyRaw: '<a/>' }] },
    ['+500오류 응답필드 0개', '-400오류 응답필드 1개', '+<a/>', '-code|STRING|선택|-|-'],
  ],
  [
    'the line in which two XML error responses differ',
    { errorResponses: [{ ...anError(400), bodyRaw: '<a>\n</a>' }] },
    { errorResponses: [{ ...anError(400), bodyRaw: '<a>\n<b/>\n</a>' }] },
    ['-400오류 응답필드 0개', '+400오류 응답필드 0개', '+<b/>'],
  ],
  ['the format of a body that is empty', {}, { responseBodyFormat: 'JSON' }, ['-없음', '+JSON']],
  [
    'the settings of an interface specification',
    anInterface({ metadata: { schedule: '01:00' }, sourceSystem: { owner: 'Kim' } }),
    anInterface({ metadata: { schedule: '02:00' }, targetSystem: { owner: 'Lee' } }),
    ['-01:00', '+02:00', '-Kim', '+Lee'],
  ],
  [
    'the lines of its samples',
    anInterface({ requestSample: '{\n1\n}', responseSample: '3' }),
    anInterface({ requestSample: '{\n2\n}', responseSample: '' }),
    ['-1', '+2', '-3'],
  ],
  ['no blank lines around a body', { requestBodyRaw: '\n{}\n' }, { requestBodyRaw: '{}' }, []],
])('marks %s', (_, before, after, expected) => {
  expect(compare(before, after)).toEqual(expected)
})

const [header, otherHeader] = [aHeader('A'), aHeader('B')]
const [size, page] = [aParameter('size'), aParameter('page')]
const [notFound, conflict] = [anError(404), anError(409)]
const errorWith = (...names: string[]): Values => ({
  errorResponses: [{ ...notFound, fields: names.map((name) => aField(name)) }],
})

it.each<[string, Values, Values, number]>([
  ['headers', { headers: [header, otherHeader] }, { headers: [otherHeader, header] }, 1],
  ['parameters', { queryParameters: [size, page] }, { queryParameters: [page, size] }, 1],
  [
    'error responses',
    { errorResponses: [notFound, conflict] },
    { errorResponses: [conflict, notFound] },
    1,
  ],
  ['the fields of an error response', errorWith('a', 'b'), errorWith('b', 'a'), 1],
  ['rows, only where none is marked', errorWith('a', 'b'), errorWith('b', 'a', 'c'), 0],
])('tells of another order of %s', (_, before, after, count) => {
  compare(before, after)
  expect(screen.queryAllByText('순서만 변경되었습니다.')).toHaveLength(count)
})

const CATEGORIES = [
  { id: 1, name: 'Orders', parentId: null, sortOrder: 0, documentCount: 0 },
  { id: 2, name: 'Claims', parentId: 1, sortOrder: 0, documentCount: 0 },
]

it.each([
  ['the team', CATEGORIES, ['-Old name', '+New name', '-미분류', '+Orders / Claims']],
  ['partners', undefined, ['-Old name', '+New name']],
])('marks for %s that a document was renamed and moved', (_, categories, expected) => {
  const previous = aVersion(1, { title: 'Old name' })
  const current = aVersion(2, { title: 'New name', categoryId: 2 })
  const page = (
    <DocumentVersionDiff {...{ current, categories }} contextLabel="" showTitle={false} />
  )
  const { rerender } = render(page)
  expect(screen.queryByText('New name')).toBeNull()
  rerender(cloneElement(page, { previous }))
  expect(marks()).toEqual(expected)
})

it('shows a new document as added throughout, in the words of a review', () => {
  const current = aVersion(1, FULL)
  render(
    <DocumentVersionDiff
      {...{ current, previous: blankSnapshot(current) }}
      place="review"
      contextLabel=""
    />,
  )
  expect(marks().filter((mark) => !/^[-+]\d개$/.test(mark))).toEqual([
    '+Create order',
    '+/v1/orders',
    '+About',
    '+size|STRING|예|-|-',
    '+Accept|-|-',
    '+id|STRING|-|-|-',
    '+{}',
    '+코드 없음오류 응답필드 0개',
  ])
  expect(screen.queryByText('추가')).toBeNull()
  expect(screen.getAllByRole('img', { name: '추가' })).toHaveLength(4)
})

const guide = (...blocks: string[]): Values => ({
  documentType: 'TEXT',
  content: blocks.map((block) => `<p>${block}</p>`).join(''),
})

it.each<[DiffPlace, string[], string[], string[]]>([
  ['versions', ['A', 'X'], ['B'], ['-A', '+B', '-X']],
  ['versions', ['A', 'B', 'C', 'D'], ['A', 'X', 'Y', 'D'], ['-B', '+X', '-C', '+Y']],
  ['versions', ['A', 'B'], ['B', 'A'], ['-A', '+A']],
  ['versions', ['A'], ['<strong>A</strong>'], []],
  ['versions', [], ['A'], ['+A']],
  ['review', ['A', 'B'], ['B', 'A'], ['-A', '+A']],
  ['review', ['A'], ['<strong>A</strong>'], ['-A', '+A']],
])('in %s marks of the guide %j against %j', (place, before, after, expected) => {
  expect(compare(guide(...before), guide(...after), place)).toEqual(expected)
})

const textBlock = (html: string) =>
  `<section data-text-block="rich"><div data-text-role="rich">${html}</div></section>`
const panel = (tone: string) =>
  `<section data-text-block="callout" data-text-tone="${tone}"><h3>Keys</h3></section>`
const linkTo = (address: string) => `<p>Call <a href="${address}">the service</a></p>`

it.each<[string, string, string, string[]]>([
  [
    'the one paragraph of a text block that changed',
    textBlock('<h2>A</h2><p>The old word.</p><ul><li>B</li></ul><hr><p>C</p>'),
    textBlock('<h2>A</h2><p>The new word.</p><ul><li>B</li></ul><hr><p>C</p>'),
    ['-The old word.', '+The new word.'],
  ],
  [
    'nothing below a new paragraph, though the editor tidied it',
    '<hr><ul><li>A<ul><li>B</li></ul> </li><li>1<pre>2</pre>3</li></ul><blockquote data-align="center">C</blockquote><table><tr><td>D</td></tr></table><p><em><strong>E</strong> F</em><em> G</em> </p><p><em><a href="tel:1">H</a> <a href="tel:2">I</a></em></p><hr><span data-size="large">J <span data-size="small">K </span></span>',
    textBlock(
      '<p>New</p><hr><ul><li><p>A</p><ul><li><p>B</p></li></ul></li><li><p>1</p><pre>2</pre><p>3</p></li></ul><blockquote data-align="center"><p>C</p></blockquote><table><tr><td><p>D</p></td></tr></table><p><strong><em>E</em></strong><em> F G</em></p><p><a href="tel:1"><em>H</em></a> <a href="tel:2"><em>I</em></a></p><hr><p><span data-size="large">J </span><span data-size="small">K</span></p>',
    ),
    ['+New'],
  ],
  [
    'a changed paragraph beside its old state, and not beside one that is gone',
    '<p>This goes.</p><p>Orders are sent by 10.</p>',
    '<p>Orders are sent by 11.</p>',
    ['-This goes.', '-Orders are sent by 10.', '+Orders are sent by 11.'],
  ],
  [
    'a line break, which parts two words',
    '<p>Test<br>keys</p>',
    '<p>Testkeys</p>',
    ['-Testkeys', '+Testkeys'],
  ],
  [
    'a value that stands in another column',
    '<table><tr><td>D</td><td></td></tr></table>',
    '<table><tr><td></td><td>D</td></tr></table>',
    ['-D', '+D'],
  ],
  [
    'where a link leads now, and did',
    linkTo('https://test.example'),
    linkTo('https://live.example'),
    ['-Call the service https://test.example', '+Call the service https://live.example'],
  ],
  [
    'where a link leads that was renamed, too',
    linkTo('https://test.example'),
    linkTo('https://live.example').replace('the', 'our'),
    ['-Call the service https://test.example', '+Call our service https://live.example'],
  ],
  ['another kind of panel', panel('info'), panel('warning'), ['-Keys', '+Keys']],
  [
    'the one row of a table that changed, with where its link leads',
    `<table><tr><th>A</th></tr><tr><td>B</td></tr><tr><td>${linkTo('tel:1')}</td></tr></table>`,
    `<table><tr><th>A</th></tr><tr><td>B</td></tr><tr><td>${linkTo('tel:2')}</td></tr></table>`,
    ['-Call the service tel:1', '+Call the service tel:2'],
  ],
  [
    'the items of a list that came and went',
    '<ul><li>A</li><li>B</li><li>C</li></ul>',
    '<ul><li>B</li><li>D</li><li>C</li></ul>',
    ['-A', '+D'],
  ],
  [
    'the one item of an inner list that changed',
    '<ol><li>A<ul><li>B</li><li>C</li></ul></li></ol>',
    '<ol><li>A<ul><li>B</li><li>D</li></ul></li></ol>',
    ['-C', '+D'],
  ],
  [
    'the one line of code that changed',
    '<pre>{\n  a\n}</pre>',
    '<pre>{\n  b\n}</pre>',
    ['-  a', '+  b'],
  ],
  [
    'the whole of a table of which no row stayed',
    '<table><tr><td>A</td></tr><tr><td>B</td></tr></table>',
    '<table><tr><td>A</td><td>1</td></tr><tr><td>B</td><td>2</td></tr></table>',
    ['-AB', '+A1B2'],
  ],
  [
    'another first number of a list',
    '<ol><li>A</li></ol>',
    '<ol start="2"><li>A</li></ol>',
    ['-A', '+A'],
  ],
])('marks of a guide %s', (_, before, after, expected) => {
  const stateOf = (content: string): Values => ({ documentType: 'TEXT', content })
  expect(compare(stateOf(before), stateOf(after))).toEqual(expected)
  cleanup()
  expect(compare(stateOf(before), stateOf(after), 'review')).toEqual(expected)
})

it('marks in a review that code begins farther to the right', () => {
  const stateOf = (content: string): Values => ({ documentType: 'TEXT', content })
  const shown = compare(stateOf('<pre>a\nb</pre>'), stateOf('<pre>  a\nb</pre>'), 'review')
  expect(shown).toEqual(['-a\nb', '+  a\nb'])
})

it('gives an old item the number of the one in its place', () => {
  const stateOf = (item: string) => ({
    documentType: 'TEXT' as const,
    content: `<ol start="4"><li>A</li><li>${item}</li><li>C</li></ol>`,
  })
  compare(stateOf('Old'), stateOf('New'))
  const items = [...document.querySelectorAll('li')]
  expect(items.map((item) => `${item.value} ${item.textContent}`)).toEqual([
    '4 A',
    '5 Old',
    '5 New',
    '6 C',
  ])
})

it('lets nothing of either guide past the sanitiser, and reads no text as markup', () => {
  const hostile = '<p onclick="x()">A<img src="x" onerror="x()"></p><script>x()</script>'
  const loose = '# &lt;b&gt;1&lt;/b&gt;'
  const shown = compare(
    { documentType: 'TEXT', content: hostile },
    { documentType: 'TEXT', content: `${loose}<p><a href="javascript:x()">B</a></p>` },
  )
  expect(shown).toEqual(['-A', '+# <b>1</b>', '+B'])
  expect(document.querySelector('img, script, b, h1, [onclick], [href^="javascript"]')).toBeNull()
})

it('marks the rows of an interface specification only against an earlier state', () => {
  const stateOf = (version: 'earlier' | 'current'): Values => ({
    documentType: 'INTERFACE',
    content: sampleInterface('ko', version),
  })
  expect(compare(null, stateOf('current'))).toEqual([])
  expect(compare(stateOf('earlier'), stateOf('current'))).not.toEqual([])
})

it('shows nothing as removed from an interface specification that is new', () => {
  const shown = compare(
    { documentType: 'INTERFACE' },
    anInterface({ metadata: { method: 'PUT' }, requestSample: '1' }),
  )
  expect(shown).toEqual(expect.arrayContaining(['+PUT', '+1']))
  expect(shown.filter((mark) => mark.startsWith('-'))).toEqual([])
})

it.each([
  ['length', (length: string) => ({ source: { name: 'a', length } })],
  ['rule', (rule: string) => ({ source: { name: 'a' }, rule })],
])('opens the details of a mapping whose %s changed', (_, mappingOf) => {
  const stateOf = (detail: string, description: string) =>
    anInterface({
      requestMappings: [mappingOf(detail), { source: { name: 'b', description } }],
    })
  compare(stateOf('10', 'Old'), stateOf('20', 'New'))
  const toggles = screen.getAllByRole('button', { name: '상세' })
  const openings = () => toggles.map((toggle) => toggle.getAttribute('aria-expanded'))
  expect(openings()).toEqual(['true', 'true', 'false', 'false'])

  for (const toggle of toggles) fireEvent.click(toggle)
  expect(openings()).toEqual(['false', 'false', 'true', 'true'])
})

it('opens the details of a mapping that is new or gone, if it has any', () => {
  const row = (id: string, example = '') => ({ id, source: { name: id, example } })
  compare(
    anInterface({ requestMappings: [row('a', '1')] }),
    anInterface({ requestMappings: [row('b'), row('c', '2')] }),
  )
  const toggles = screen.getAllByRole('button', { name: '상세' })
  expect(toggles.map((toggle) => toggle.getAttribute('aria-expanded'))).toEqual([
    'true',
    'false',
    'true',
  ])
})
