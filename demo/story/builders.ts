import type { Id } from '../../contract/api/common.ts'
import { type DocumentBody, type DocumentType, NO_API } from '../../contract/api/documents.ts'
import type { BodyFormat, HttpMethod, ParameterRow } from '../../contract/api/rows.ts'
import type { StoredDocument } from '../records.ts'
import { ORDER_ID, PARTNER, TIME } from './names.ts'
import { type Field, fieldRows, headerRows, prettyJson } from './rows.ts'

interface Outline extends Pick<StoredDocument, 'id' | 'categoryId' | 'sortOrder'> {
  readonly title: string
  readonly description: string
  readonly version: number
}

interface ApiOutline extends Outline {
  readonly method: HttpMethod
  readonly endpoint: string
  readonly request?: Message
  readonly response: Message
}

export interface Message {
  /** A text is XML, anything else JSON. */
  readonly sample: string | object
  readonly fields: readonly Field[]
}

export function buildDemoApiDocument(outline: ApiOutline): StoredDocument {
  const { id, method, endpoint, request, response } = outline
  const { requestBodyFormat, requestBodyRaw, requestFields } = request ? requestOf(request) : NO_API
  return published(outline, {
    documentType: 'API',
    content: '',
    method,
    endpoint,
    pathParameters: pathParameters(id, endpoint),
    queryParameters: method === 'GET' ? [partnerFilter(id)] : [],
    headers: headerRows([
      id * 10 + 6,
      'Idempotency-Key',
      'order-sync-20261029-1004',
      '중복 주문 생성 방지 키',
    ]),
    requestBodyFormat,
    requestBodyRaw,
    requestFields,
    responseBodyFormat: formatOf(response),
    responseBodyRaw: textOf(response),
    responseFields: fieldRows('RESPONSE', response.fields),
    errorResponses: [
      {
        id: id * 10 + 9,
        statusCode: 409,
        title: '중복 주문',
        description: '같은 partnerCode와 externalOrderId로 이미 생성된 주문입니다.',
        sortOrder: 0,
        fields: fieldRows('RESPONSE', [
          [id * 10 + 90, 'code', 'STRING', 'ORDER_ALREADY_EXISTS', '업무 오류 코드'],
        ]),
        bodyRaw: prettyJson({
          code: 'ORDER_ALREADY_EXISTS',
          orderId: ORDER_ID,
          message: '이미 처리된 주문입니다.',
        }),
      },
    ],
  })
}

export const buildDemoTextDocument = withoutApi('TEXT')
export const buildDemoInterfaceDocument = withoutApi('INTERFACE')

export function requestOf(
  request: Message,
): Pick<DocumentBody, 'requestBodyFormat' | 'requestBodyRaw' | 'requestFields'> {
  return {
    requestBodyFormat: formatOf(request),
    requestBodyRaw: textOf(request),
    requestFields: fieldRows('REQUEST', request.fields),
  }
}

function withoutApi(documentType: DocumentType) {
  return (outline: Outline & { readonly content: string }): StoredDocument =>
    published(outline, { ...NO_API, documentType, content: outline.content })
}

function published(
  { id, title, description, categoryId, sortOrder, version }: Outline,
  body: Omit<DocumentBody, 'title' | 'description'>,
): StoredDocument {
  return {
    id,
    categoryId,
    sortOrder,
    body: { title, description, ...body },
    latestVersionNumber: version,
    publishedVersionNumber: version,
    versionComment: `${PARTNER.name} 운영 전달본`,
    createdAt: TIME.earlierVersion,
    updatedAt: TIME.published,
  }
}

function formatOf({ sample }: Message): BodyFormat {
  return typeof sample === 'string' ? 'XML' : 'JSON'
}

function textOf({ sample }: Message): string {
  return typeof sample === 'string' ? sample : prettyJson(sample)
}

const TEXT_PARAMETER = { dataType: 'STRING', defaultValue: '', enumValues: '' } as const

function pathParameters(documentId: Id, endpoint: string): readonly ParameterRow[] {
  return Array.from(endpoint.matchAll(/\{(\w+)\}/g), ([, keyName = ''], sortOrder) => ({
    ...TEXT_PARAMETER,
    id: documentId * 10 + sortOrder,
    location: 'PATH',
    keyName,
    required: true,
    exampleValue: /order/i.test(keyName) ? ORDER_ID : `${keyName}-demo`,
    description: `${keyName} 식별자`,
    sortOrder,
  }))
}

function partnerFilter(documentId: Id): ParameterRow {
  return {
    ...TEXT_PARAMETER,
    id: documentId * 10 + 5,
    location: 'QUERY',
    keyName: 'partnerCode',
    required: false,
    exampleValue: PARTNER.code,
    description: '파트너별 결과 필터',
    sortOrder: 0,
  }
}
