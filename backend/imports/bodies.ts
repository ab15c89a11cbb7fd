import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { jsonExample } from '../../contract/api/jsonExample.ts'
import type { BodyFieldRowBody, BodyFormat } from '../../contract/api/rows.ts'
import { numbered } from '../content/content.ts'
import type { BodyFields, FieldGap } from './fields.ts'
import type { Warnings } from './warnings.ts'

/** What a request or response carries. */
export interface Body {
  readonly format: BodyFormat
  readonly fields: readonly BodyFieldRowBody[]
  /** The text of an XML body. */
  readonly xml: string
  /** The media type, where a header has to name it. */
  readonly type: string | null
  /** JSON fields stand for those of a form. */
  readonly isForm: boolean
  /** What the fields leave out. */
  readonly gaps: readonly FieldGap[]
  /** There is a body, but of a kind that can't be described. */
  readonly unsupported: boolean
}

export const NO_BODY: Body = {
  format: 'NONE',
  fields: [],
  xml: '',
  type: null,
  isForm: false,
  gaps: [],
  unsupported: false,
}

export function jsonBody({ rows, gaps }: BodyFields): Body {
  return { ...NO_BODY, format: 'JSON', fields: rows, gaps }
}

/** Tells what of a request or of the success response is not as the file has it. */
export function warnOf(body: Body, warnings: Warnings, place: string) {
  if (body.isForm) warnings.add('form', place)
  if (body.unsupported) warnings.add('bodyFormat', place)
  for (const gap of body.gaps) warnings.add(gap, place)
}

type RequestPart = Pick<DocumentBodyInput, 'requestBodyFormat' | 'requestBodyRaw' | 'requestFields'>

export function requestPart({ format, fields, xml }: Body): RequestPart {
  return {
    requestBodyFormat: format,
    requestBodyRaw: format === 'JSON' ? jsonExample(fields) : xml,
    requestFields: fields,
  }
}

interface FoundError {
  readonly statusCode: number | null
  readonly title: string
  readonly description: string
  readonly body: Body
}

type ResponsePart = Pick<
  DocumentBodyInput,
  'responseBodyFormat' | 'responseBodyRaw' | 'responseFields' | 'errorResponses'
>

/** The editor keeps the bodies of errors only in the format of the response, so that one is chosen for both. */
export function responsePart(response: Body, errors: readonly FoundError[]): ResponsePart {
  const formats = [response, ...errors.map((error) => error.body)].map((body) => body.format)
  const format = formats.find((one) => one !== 'NONE') ?? 'NONE'
  return {
    responseBodyFormat: format,
    responseBodyRaw: response.xml,
    responseFields: response.fields,
    errorResponses: numbered(
      errors.map(({ statusCode, title, description, body }) => ({
        statusCode,
        title,
        description,
        fields: format === 'JSON' ? body.fields : [],
        bodyRaw: format === 'XML' ? body.xml : '',
      })),
    ),
  }
}
