import { expect, test } from 'vitest'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { documentComparison } from './changes.ts'
import { EMPTY_API } from './content.ts'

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
  ['positions', { requestFields: [{ ...field, sortOrder: 4 }] }, []],
  ['a field', { requestFields: [{ ...field, required: false }] }, ['요청 본문']],
  [
    'the method, the description and a response',
    { method: 'POST', description: '새 설명', responseBodyRaw: '<order/>' },
    ['문서 설명', '메서드·경로', '응답 본문'],
  ],
])('changing %s is reported as such', (_, change, sections) => {
  const [before, after] = [base, { ...base, ...change }].map((content) =>
    documentComparison.fingerprint(content),
  )
  expect(documentComparison.changedSections(before ?? '', after ?? '')).toEqual(sections)
})
