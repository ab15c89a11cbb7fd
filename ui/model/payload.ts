import type {
  DocumentBodyInput,
  DocumentPayload,
  DocumentType,
} from '../../contract/api/documents.ts'
import type { BodyFormat, HttpMethod } from '../../contract/api/rows.ts'
import { translate } from '../core/language/translate.ts'
import { fieldRowsToJson } from './bodyFields.ts'
import { normalizeGuideHtml } from './guide/guideHtml.ts'
import { normalizeEndpointPath } from './request/pathTemplate.ts'
import {
  type ErrorResponseEditRow,
  type FieldEditRow,
  type HeaderEditRow,
  type ParameterEditRow,
  toErrorResponsePayload,
  toFieldPayload,
  toHeaderPayload,
  toParameterPayload,
} from './rows.ts'
import { storedXmlText } from './xml/storedXml.ts'
import type { XmlNode } from './xml/xmlNode.ts'

/** The rows and bodies of an API document while it is being edited. */
export interface DocumentEditorRows {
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

export interface DocumentForm
  extends DocumentEditorRows,
    Pick<
      DocumentPayload,
      'title' | 'status' | 'categoryId' | 'sortOrder' | 'expectedLatestVersionNumber'
    > {
  readonly description?: string | null
  readonly documentType?: DocumentType
  readonly content?: string
  readonly method: HttpMethod
  readonly endpointTemplate: string
}

/** What an editor begins with. */
export const DOCUMENT_EDITOR_DEFAULTS: DocumentEditorRows & {
  readonly requestBodyRaw: string
  readonly responseBodyRaw: string
} = {
  pathParams: [],
  queryParams: [],
  headers: [],
  requestBodyFormat: 'NONE',
  requestBodyRaw: '',
  requestXmlNodes: [],
  requestBodyFields: [],
  responseBodyFormat: 'NONE',
  responseBodyRaw: '',
  responseXmlNodes: [],
  responseFields: [],
  errorResponses: [],
}

/** The document as every save sends it. Equal payloads mean that there is nothing to save. */
export function buildDocumentPayload(form: DocumentForm): DocumentPayload {
  const documentType = form.documentType ?? 'API'
  return {
    title: form.title.trim() || translate('제목 없는 문서'),
    description: form.description?.trim() ?? '',
    documentType,
    ...(documentType === 'API' ? apiContent(form) : textContent(documentType, form.content ?? '')),
    status: form.status,
    categoryId: form.categoryId,
    sortOrder: form.sortOrder,
    expectedLatestVersionNumber: form.expectedLatestVersionNumber,
  }
}

type TypedContent = Omit<DocumentBodyInput, 'title' | 'description' | 'documentType'>

function apiContent(form: DocumentForm): TypedContent {
  const { requestBodyFormat, responseBodyFormat } = form
  return {
    content: '',
    method: form.method,
    endpoint: normalizeEndpointPath(form.endpointTemplate.trim() || '/new-endpoint'),
    pathParameters: toParameterPayload(form.pathParams),
    queryParameters: toParameterPayload(form.queryParams),
    headers: toHeaderPayload(form.headers),
    requestBodyFormat,
    requestBodyRaw: requestBodyText(form),
    requestFields: requestBodyFormat === 'JSON' ? toFieldPayload(form.requestBodyFields) : [],
    responseBodyFormat,
    // The response's JSON example is made from the fields whenever it is shown.
    responseBodyRaw: responseBodyFormat === 'XML' ? storedXmlText(form.responseXmlNodes) : '',
    responseFields: responseBodyFormat === 'JSON' ? toFieldPayload(form.responseFields) : [],
    errorResponses: toErrorResponsePayload(form.errorResponses, responseBodyFormat),
  }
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
    content:
      documentType === 'TEXT'
        ? normalizeGuideHtml(content, { allowTables: true, allowStructuredBlocks: true })
        : content.trim(),
    method: null,
    endpoint: null,
    pathParameters: [],
    queryParameters: [],
    headers: [],
    requestBodyFormat: 'NONE',
    requestBodyRaw: '',
    requestFields: [],
    responseBodyFormat: 'NONE',
    responseBodyRaw: '',
    responseFields: [],
    errorResponses: [],
  }
}
