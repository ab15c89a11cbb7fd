import { expect, test } from 'vitest'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import type { BodyFieldRowBody } from '../../contract/api/rows.ts'
import { EMPTY_API } from './content.ts'
import { documentComparison } from './documentChanges.ts'

const field = {
  fieldName: 'name',
  type: 'STRING',
  required: true,
  exampleValue: 'kim',
  defaultValue: '',
  enumValues: '',
  description: '',
  length: '',
  depth: 0,
  sortOrder: 0,
} as const

const xml = '<?xml version="1.0"?>\n<order>\n    <id/>\n</order>'

const base: DocumentBodyInput = {
  ...EMPTY_API,
  title: '회원 조회',
  requestBodyFormat: 'JSON',
  requestBodyRaw: '{"name":"kim"}',
  requestFields: [field],
  responseBodyFormat: 'XML',
  responseBodyRaw: xml,
}

test.each<[string, Partial<DocumentBodyInput>, string[]]>([
  ['nothing', {}, []],
  ['blanks around texts', { title: ' 회원 조회 ' }, []],
  ['the raw text of a JSON body', { requestBodyRaw: '{ "name": "kim" }' }, []],
  ['the way in which XML is printed', { responseBodyRaw: '<order>\n  <id />\n</order>' }, []],
  ['a comment in XML', { responseBodyRaw: '<order><!-- The element below --><id/></order>' }, []],
  [
    'only a flag of an XML element',
    { responseBodyRaw: '<order><!-- The element id is required --><id/></order>' },
    ['응답 본문'],
  ],
  ['positions', { requestFields: [{ ...field, sortOrder: 4 }] }, []],
  ['a field', { requestFields: [{ ...field, required: false }] }, ['요청 본문']],
  [
    'the method, the description and a response',
    { method: 'POST', description: '새 설명', responseBodyRaw: '<order/>' },
    ['문서 설명', '메서드·경로', '응답 본문'],
  ],
])('changing %s is reported as such', (_, change, sections) => {
  const changed = { ...base, ...change }
  const before = documentComparison.fingerprint(base)
  const names = documentComparison.changedSections(before, documentComparison.fingerprint(changed))
  expect(names).toEqual(sections)
})

test('the example of a list counts unless the list has fields', () => {
  const differs = (...children: BodyFieldRowBody[]) => {
    const [one, other] = ['["a"]', '["b"]'].map((exampleValue) => {
      const requestFields = [{ ...field, type: 'ARRAY' as const, exampleValue }, ...children]
      return documentComparison.fingerprint({ ...base, requestFields })
    })
    return one !== other
  }
  expect([differs(), differs(field), differs({ ...field, depth: 1 })]).toEqual([true, true, false])
})

// On the right what the editor makes of it.
test.each([
  [
    "<?xml version='1.0'?><order id='1'><name></name></order>",
    '<order id="1">\n  <name />\n</order>',
  ],
  ['<a><!-- note --><b  c = "1" >&quot;x&quot;</b></a>', '<a>\n  <b c="1">"x"</b>\n</a>'],
  ['<a>one<b/>two</a>', '<a>\n  one\n  <b />\n  two\n</a>'],
])('%s stays the same when it is printed', (stored, printed) => {
  const fingerprint = (responseBodyRaw: string) =>
    documentComparison.fingerprint({ ...base, responseBodyRaw })
  expect(fingerprint(printed)).toBe(fingerprint(stored))
  expect(fingerprint(printed.replace('a', 'c'))).not.toBe(fingerprint(stored))
})

test('a body that never closes its tags is compared in time', () => {
  for (const piece of ['<', '<a ', "<a b='", '<a>', ' =']) {
    documentComparison.fingerprint({ ...base, responseBodyRaw: piece.repeat(300_000) })
  }
})

test.each([
  ['{"rows":[{"id":"b","name":"주문 "}]}', []],
  ['{"rows":[{"id":"a","name":"결제"}]}', ['본문']],
  ['{"rows":', ['본문']],
])('an interface specification that becomes %s', (content, sections) => {
  const specification = { ...base, documentType: 'INTERFACE' } as const
  const [before = '', after = ''] = ['{"rows":[{"id":"a","name":"주문"}]}', content].map((one) =>
    documentComparison.fingerprint({ ...specification, content: one }),
  )
  expect(documentComparison.changedSections(before, after)).toEqual(sections)
})
