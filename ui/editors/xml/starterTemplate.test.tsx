/*
 * Checks the XML starter template through what a document becomes afterwards: the body that is
 * sent to be saved, the form itself, and the examples with their cURL command. The forms come from
 * `aDocumentForm`, with only the fields that matter to a test set by hand.
 */
import { expect, it } from 'vitest'
import { createErrorResponseCard } from '../../model/newRows.ts'
import { buildDocumentBody } from '../../model/payload.ts'
import { toFieldEditRows } from '../../model/rows.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { apiExamples } from '../exampleRail/apiExamples.ts'
import { curlText } from '../exampleRail/requestTexts.ts'
import { toReadingDocument } from '../reading/readingDocument.ts'
import { applyXmlStarterTemplate } from './starterTemplate.ts'

it('makes a whole SOAP call of an empty document', () => {
  // Two cards go in and one is expected back, because `toMatchObject` also compares the length of
  // arrays: the template replaces the cards instead of adding to them.
  const errorResponses = [createErrorResponseCard(), createErrorResponseCard()]
  expect(
    buildDocumentBody(applyXmlStarterTemplate(aDocumentForm({ errorResponses }))),
  ).toMatchObject({
    title: '회원 조회 XML API',
    method: 'POST',
    endpoint: '/members/{memberId}/xml',
    pathParameters: [{ keyName: 'memberId' }],
    requestBodyRaw: expect.stringContaining('mem:memberId is required: 조회 대상 회원 ID'),
    responseBodyRaw: expect.stringContaining('<mem:result code="200">SUCCESS</mem:result>'),
    errorResponses: [{ statusCode: 400, bodyRaw: expect.stringContaining('INVALID_MEMBER_ID') }],
  })
})

it('keeps what the author wrote', () => {
  // PUT matters here, since the template turns GET into POST and leaves other methods alone.
  const written = {
    title: 'a',
    method: 'PUT',
    endpointTemplate: '/b',
    requestBodyFields: toFieldEditRows([{ id: 1, fieldName: 'c' }]),
  } as const
  expect(applyXmlStarterTemplate(aDocumentForm(written))).toMatchObject(written)
})

it('has its descriptions in no example and no cURL command', () => {
  const form = applyXmlStarterTemplate(aDocumentForm())
  const examples = apiExamples(toReadingDocument(form, { baseUrl: null, headers: [] }))
  expect(curlText(examples.request)).toContain('<![CDATA[sha256:ab12cd34ef56]]>')
  // Descriptions would show up as XML comments, so the opening of a comment anywhere in the
  // examples means that one got through.
  expect(JSON.stringify(examples)).not.toContain('<!--')
})
