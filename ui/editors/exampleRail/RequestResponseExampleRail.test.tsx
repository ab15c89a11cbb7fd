import { cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { jsonToFieldRows } from '../../model/bodyFields.ts'
import { createErrorResponseCard } from '../../model/newRows.ts'
import type { DocumentForm } from '../../model/payload.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { parseXmlNodesOrEmpty } from '../../model/xml/storedXml.ts'
import { toReadingDocument } from '../reading/readingDocument.ts'
import { apiExamples } from './apiExamples.ts'
import { RequestResponseExampleRail } from './RequestResponseExampleRail.tsx'
import { curlText, httpText, sentBody } from './requestTexts.ts'

afterEach(cleanup)

const examplesOf = (form: Partial<DocumentForm>) =>
  apiExamples(
    toReadingDocument(aDocumentForm({ endpointTemplate: '/a', ...form }), {
      baseUrl: 'https://x.example/',
      headers: [],
    }),
  )
const rail = (form: Partial<DocumentForm>) => (
  <RequestResponseExampleRail examples={examplesOf(form)} />
)
const choose = (name: string) => fireEvent.click(screen.getByRole('tab', { name }))
const codeUnder = (name: string) =>
  screen.getByRole('tabpanel', { name }).querySelector('code')?.textContent

it.each([
  ['GET', [], ' ', "curl --request GET \\\n  --url '/a'", 'GET /a'],
  ['HEAD', [], '{}', "curl --request HEAD \\\n  --url '/a'", 'HEAD /a'],
  [
    'GET',
    [{ key: 'X', value: '' }],
    ' {} ',
    "curl --request GET \\\n  --url '/a' \\\n  --header 'X: ' \\\n  --data-raw '{}'",
    'GET /a\nX: ',
  ],
])('writes %s with the headers %j and the body "%s"', (method, headers, body, curl, http) => {
  const request = { method, url: '/a', headers, body }
  expect([curlText(request), httpText(request)]).toEqual([curl, http])
})

const FIELDS =
  '{"amount": 12345678901234567890, "to": {"name": "A & B"}, "tag": ["x", "y"], "a&b": 1}'

it.each([
  [
    'application/x-www-form-urlencoded; charset=utf-8',
    FIELDS,
    "--header 'Content-Type: application/x-www-form-urlencoded; charset=utf-8' --data-urlencode 'amount=12345678901234567890' --data-urlencode 'to[name]=A & B' --data-urlencode 'tag=x' --data-urlencode 'tag=y' --data-urlencode 'a%26b=1'",
    'amount=12345678901234567890&to%5Bname%5D=A+%26+B&tag=x&tag=y&a%26b=1',
  ],
  [
    'multipart/form-data',
    '{"note": "@/etc/passwd", "scan": "@file", "a=@/etc/passwd;b": "@file"}',
    "--form-string 'note=@/etc/passwd' --form 'scan=@file' --form-string 'a=@/etc/passwd;b=@file'",
    /^--(\S+)\r\nContent-Disposition: form-data; name="note"\r\n\r\n@\/etc\/passwd\r\n--\1\r\nContent-Disposition: form-data; name="scan"; filename="file"\r\nContent-Type: application\/octet-stream\r\n\r\n\r\n--\1/,
  ],
  [
    'multipart/form-data',
    '{"order": {"memo": "a;\\"b\\"", "no": 1.0}, "items": [{"id": 1}], "tag": ["x", "y"], "a=@/b;c": {}}',
    `--form 'order={"memo":"a\\u003b\\"b\\"","no":1.0};type=application/json' --form 'items=[{"id":1}];type=application/json' --form-string 'tag=x' --form-string 'tag=y' --form-string 'a=@/b;c={}'`,
    /name="order"\r\nContent-Type: application\/json\r\n\r\n{"memo":"a;\\"b\\"","no":1.0}\r\n--/,
  ],
  [
    'application/x-www-form-urlencoded',
    'a=1',
    "--header 'Content-Type: application/x-www-form-urlencoded' --data-raw 'a=1'",
    'a=1',
  ],
])('writes a body as its header says: %s', (value, body, curl, sent) => {
  const request = { method: 'POST', url: '/a', headers: [{ key: 'Content-Type', value }], body }
  expect(curlText(request).replaceAll(' \\\n  ', ' ')).toBe(
    `curl --request POST --url '/a' ${curl}`,
  )
  expect(sentBody(request)).toEqual(typeof sent === 'string' ? sent : expect.stringMatching(sent))
})

it.each([
  ['JSON', [], 'Content-Type: application/json'],
  ['XML', [], 'Content-Type: application/xml'],
  ['XML', [' '], 'Content-Type: application/xml'],
  ['JSON', ['application/merge-patch+json'], 'content-type: application/merge-patch+json'],
] as const)('a %s body with the types %j is sent as "%s"', (requestBodyFormat, types, line) => {
  const { request } = examplesOf({
    method: 'POST',
    requestBodyFormat,
    requestBodyFields: jsonToFieldRows({ a: 1 }, 'body'),
    requestXmlNodes: parseXmlNodesOrEmpty('<a>1</a>'),
    headers: types.map((value) => ({ id: 'type', key: 'content-type', value, description: '' })),
  })
  expect(httpText(request)).toBe(`POST https://x.example/a\n${line}`)
})

it('shows cURL while the chosen body is gone, and the body again when it is back', () => {
  const requestBodyFields = jsonToFieldRows({ a: 1 }, 'body')
  const { rerender } = render(rail({ requestBodyFormat: 'JSON', requestBodyFields }))
  choose('본문')
  rerender(rail({ requestBodyFormat: 'NONE', requestBodyFields }))
  expect(codeUnder('cURL')).toBe("curl --request GET \\\n  --url 'https://x.example/a'")
  expect(screen.queryByRole('tab', { name: '본문' })).toBeNull()
  expect(screen.getAllByRole('button', { name: /복사/ })).toHaveLength(1)
  rerender(rail({ requestBodyFormat: 'JSON', requestBodyFields }))
  expect(codeUnder('본문')).toBe('{\n  "a": 1\n}')
})

it('falls back to the first answer when the chosen one is gone', () => {
  const form = {
    responseBodyFormat: 'JSON',
    responseFields: jsonToFieldRows({ ok: true }, 'response'),
  } as const
  const { rerender } = render(rail({ ...form, errorResponses: [createErrorResponseCard()] }))
  choose('오류')
  expect(codeUnder('오류')).toBe('응답 예제가 없습니다.')
  rerender(rail(form))
  expect(codeUnder('200')).toBe('{\n  "ok": true\n}')
  expect(
    within(screen.getByRole('tablist', { name: '응답 상태' })).getAllByRole('tab'),
  ).toHaveLength(1)
})

it.each([
  ['XML', [], ''],
  ['JSON', parseXmlNodesOrEmpty('<old/>'), ''],
  ['XML', parseXmlNodesOrEmpty('<new>1</new>'), '<new>1</new>'],
  ['XML', parseXmlNodesOrEmpty('<nobody can read'), '<nobody can read'],
] as const)('shows of an error in %s only what a save would store', (format, xmlNodes, body) => {
  const card = { ...createErrorResponseCard(), xmlNodes }
  const { errorExamples } = examplesOf({ responseBodyFormat: format, errorResponses: [card] })
  expect(errorExamples.map((example) => example.body)).toEqual([body])
})
