import {
  type DocumentBody,
  type DocumentBodyInput,
  type DocumentPayload,
  type DocumentType,
  EMPTY_DOCUMENT,
  NO_API,
} from '../../contract/api/documents.ts'
import type { BodyFormat, HttpMethod } from '../../contract/api/rows.ts'
import { translate } from '../core/language/translate.ts'
import { oncePerValue } from '../core/oncePerValue.ts'
import { fieldRowsToJson } from './bodyFields.ts'
import { guideBodyToStore } from './guide/guideBody.ts'
import { createErrorResponseCard } from './newRows.ts'
import { normalizeEndpointPath, syncPathParamRows } from './request/pathTemplate.ts'
import {
  type ErrorResponseEditRow,
  type FieldEditRow,
  type HeaderEditRow,
  type ParameterEditRow,
  toErrorResponseEditRows,
  toErrorResponsePayload,
  toFieldEditRows,
  toFieldPayload,
  toHeaderEditRows,
  toHeaderPayload,
  toParamEditRows,
  toParameterPayload,
} from './rows.ts'
import { parseXmlNodesOrEmpty, storedXmlText } from './xml/storedXml.ts'
import type { XmlNode } from './xml/xmlNode.ts'

/** What a document says while it is being edited. Where it lies and which version it is, its record says. */
export interface DocumentForm extends ApiForm {
  readonly title: string
  readonly description: string
  readonly documentType: DocumentType
  /** `TEXT`: guide HTML. `INTERFACE`: JSON text. */
  readonly content: string
}

/** What only API documents have. */
export interface ApiForm {
  readonly method: HttpMethod
  readonly endpointTemplate: string
  readonly pathParams: readonly ParameterEditRow[]
  readonly queryParams: readonly ParameterEditRow[]
  readonly headers: readonly HeaderEditRow[]
  readonly requestBodyFormat: BodyFormat
  readonly requestXmlNodes: readonly XmlNode[]
  readonly requestBodyFields: readonly FieldEditRow[]
  readonly responseBodyFormat: BodyFormat
  readonly responseXmlNodes: readonly XmlNode[]
  readonly responseFields: readonly FieldEditRow[]
  readonly errorResponses: readonly ErrorResponseEditRow[]
}

export const EMPTY_DOCUMENT_FORM = toDocumentForm({ ...EMPTY_DOCUMENT, documentType: 'API' })

/** What a save says beside the content. */
export type DocumentPlacement = Omit<DocumentPayload, keyof DocumentBodyInput>

/** The form of a document or draft. Its path rows follow the path already, so that opening is no edit. */
export function toDocumentForm(detail: DocumentBody): DocumentForm {
  const endpointTemplate = detail.endpoint ?? ''
  return {
    title: detail.title,
    description: detail.description,
    documentType: detail.documentType,
    content: detail.content,
    method: detail.method ?? 'GET',
    endpointTemplate,
    pathParams: syncPathParamRows(endpointTemplate, toParamEditRows(detail.pathParameters)),
    queryParams: toParamEditRows(detail.queryParameters),
    headers: toHeaderEditRows(detail.headers),
    requestBodyFormat: detail.requestBodyFormat,
    requestXmlNodes: parseXmlNodesOrEmpty(detail.requestBodyRaw),
    requestBodyFields: toFieldEditRows(detail.requestFields),
    responseBodyFormat: detail.responseBodyFormat,
    responseXmlNodes: parseXmlNodesOrEmpty(detail.responseBodyRaw),
    responseFields: toFieldEditRows(detail.responseFields),
    errorResponses: toErrorResponseEditRows(detail.errorResponses),
  }
}

/** The document as every save sends it. */
export function buildDocumentPayload(
  form: DocumentForm,
  placement: DocumentPlacement,
): DocumentPayload {
  return { ...buildDocumentBody(form), ...placement }
}

/** The content that a save would store. Equal bodies mean that there is nothing to save. */
export function buildDocumentBody(form: DocumentForm): DocumentBodyInput {
  const { documentType } = form
  return {
    title: form.title.trim() || translate('제목 없는 문서'),
    description: form.description.trim(),
    documentType,
    ...(documentType === 'API' ? apiContent(form) : textContent(documentType, form.content)),
  }
}

// A key elsewhere in the document leaves the rows as they are, and there may be thousands.
const storedFieldsOf = oncePerValue(toFieldPayload)

type TypedContent = Omit<DocumentBodyInput, 'title' | 'description' | 'documentType'>

function apiContent(form: DocumentForm): TypedContent {
  const { requestBodyFormat, responseBodyFormat } = form
  const storedFormat = storedResponseFormat(form)
  return {
    content: '',
    method: form.method,
    endpoint: normalizeEndpointPath(form.endpointTemplate.trim() || '/new-endpoint'),
    pathParameters: toParameterPayload(form.pathParams),
    queryParameters: toParameterPayload(form.queryParams),
    headers: toHeaderPayload(form.headers),
    requestBodyFormat,
    requestBodyRaw: requestBodyText(form),
    requestFields: requestBodyFormat === 'JSON' ? storedFieldsOf(form.requestBodyFields) : [],
    responseBodyFormat: storedFormat,
    // The response's JSON example is made from the fields whenever it is shown.
    responseBodyRaw: responseBodyFormat === 'XML' ? storedXmlText(form.responseXmlNodes) : '',
    responseFields: responseBodyFormat === 'JSON' ? storedFieldsOf(form.responseFields) : [],
    errorResponses: toErrorResponsePayload(form.errorResponses, storedFormat),
  }
}

/** Errors have the format of the response: where a success has no body, theirs are kept all the same. */
function storedResponseFormat({ responseBodyFormat, errorResponses }: DocumentForm): BodyFormat {
  if (responseBodyFormat !== 'NONE' || errorResponses.length === 0) return responseBodyFormat
  if (errorResponses.some(({ fields }) => fields.length > 0)) return 'JSON'
  const untouched = ['', storedXmlText(createErrorResponseCard().xmlNodes)]
  return errorResponses.some(({ xmlNodes }) => !untouched.includes(storedXmlText(xmlNodes)))
    ? 'XML'
    : 'NONE'
}

function requestBodyText(form: DocumentForm): string {
  switch (form.requestBodyFormat) {
    case 'JSON':
      return fieldRowsToJson(form.requestBodyFields).pretty
    case 'XML':
      return storedXmlText(form.requestXmlNodes)
    case 'NONE':
      return ''
  }
}

function textContent(documentType: 'TEXT' | 'INTERFACE', content: string): TypedContent {
  return {
    content: documentType === 'TEXT' ? guideBodyToStore(content) : content.trim(),
    ...NO_API,
  }
}
