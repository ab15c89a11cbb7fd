import type { Id } from '../../../../contract/api/common.ts'
import type { HttpHeaderEntry } from '../../../../contract/api/endpointTest.ts'
import type { BodyFormat, HttpMethod } from '../../../../contract/api/rows.ts'
import { isBodylessMethod } from '../../../core/display/httpMethod.ts'
import { translate } from '../../../core/language/translate.ts'
import { randomId } from '../../../core/randomId.ts'
import type { EndpointTestSeed } from '../../../core/screens/endpointTestSeed.ts'
import { PLACEHOLDER_BASE_URL } from '../../../model/request/requestUrl.ts'

/** A saved request. Its texts are as they were typed; they are trimmed where they are used. */
export interface EndpointRequestRecord {
  readonly id: string
  readonly title: string
  /** Null for a request that was made by hand, or from the draft of a new document. */
  readonly linkedDocumentId: Id | null
  /** Null for a request that was made by hand. */
  readonly linkedDocumentLabel: string | null
  readonly categoryPath: readonly string[]
  readonly method: HttpMethod
  readonly baseUrl: string
  /** A path, or a whole address, with `{name}` placeholders. */
  readonly pathTemplate: string
  readonly pathParams: readonly EndpointParamRow[]
  readonly queryParams: readonly EndpointParamRow[]
  readonly headers: readonly EndpointHeaderRow[]
  readonly bodyFormat: BodyFormat
  readonly body: string
  /** As in a row: the whole body, when a part of it is secret. */
  readonly sealedBody?: SealedValue
  readonly updatedAt: string
  readonly lastRunAt: string | null
  readonly lastStatusCode: number | null
}

export interface EndpointHeaderRow {
  readonly id: string
  readonly key: string
  readonly value: string
  readonly description: string
  readonly enabled: boolean
  /** In storage, a secret value. In memory, only one that this user can't open. */
  readonly sealed?: SealedValue
}

export interface EndpointParamRow extends EndpointHeaderRow {
  readonly required: boolean
}

export interface SealedValue {
  /** Who typed the value. */
  readonly userId: Id
  readonly text: string
}

/** Gets the request as it is by now, and gives what is to differ. */
export type RequestEdit = (request: EndpointRequestRecord) => Partial<EndpointRequestRecord>

export const ENDPOINT_TEST_METHODS: readonly HttpMethod[] = [
  'GET',
  'POST',
  'PATCH',
  'PUT',
  'DELETE',
]

export function createPrefixedId(prefix: string): string {
  return `${prefix}-${randomId()}`
}

export function createParamRow(required = false, prefix = 'param'): EndpointParamRow {
  const id = createPrefixedId(prefix)
  return { id, key: '', value: '', description: '', required, enabled: true }
}

export function createHeaderRow(): EndpointHeaderRow {
  return { id: createPrefixedId('header'), key: '', value: '', description: '', enabled: true }
}

export function createEndpointRequest(number: number): EndpointRequestRecord {
  return {
    id: createPrefixedId('request'),
    title: translate('새 요청 {0}', { 0: number }),
    linkedDocumentId: null,
    linkedDocumentLabel: null,
    categoryPath: [],
    method: 'GET',
    baseUrl: PLACEHOLDER_BASE_URL,
    pathTemplate: '',
    pathParams: [],
    queryParams: [],
    headers: [],
    bodyFormat: 'NONE',
    body: '',
    updatedAt: new Date().toISOString(),
    lastRunAt: null,
    lastStatusCode: null,
  }
}

/** The same for a hand-off that is delivered twice. */
export function requestSeedId(workspaceId: Id, seedKey: number): string {
  return `request-seed-${workspaceId}-${seedKey}`
}

export function createEndpointRequestFromSeed(
  seed: EndpointTestSeed,
  id: string,
): EndpointRequestRecord {
  return {
    ...createEndpointRequest(0),
    id,
    title: seed.title,
    linkedDocumentId: seed.documentId,
    linkedDocumentLabel: seed.label,
    categoryPath: seed.categoryPath,
    method: seed.method,
    baseUrl: seed.baseUrl,
    pathTemplate: templateOf(seed.baseUrl, seed.pathTemplate),
    pathParams: seed.pathParams.map((row) => ({ ...createParamRow(true, 'path'), ...row })),
    // What has no sample is sent only once somebody has typed a value.
    queryParams: seed.queryParams.map((row) => ({
      ...createParamRow(false, 'query'),
      ...row,
      enabled: row.value !== '',
    })),
    headers: seed.headers.map((row) => ({
      ...createHeaderRow(),
      ...row,
      enabled: row.value !== '',
    })),
    bodyFormat: seed.bodyFormat,
    body: seed.body,
  }
}

/** Joined to its base, a path would lose its last slash, and many servers insist on that. */
export function templateOf(baseUrl: string, path: string): string {
  const isWhole = /.\/$|^\/\//.test(path) && /^https?:\/\//i.test(baseUrl)
  return isWhole ? baseUrl + path : path
}

export function isFromDocument(request: EndpointRequestRecord): boolean {
  return request.linkedDocumentId !== null || Boolean(request.linkedDocumentLabel)
}

/** Also for a request whose title is blank. */
export function requestName({ title }: EndpointRequestRecord): string {
  return title.trim() || translate('API 요청')
}

export function sendsBody({ method, bodyFormat }: EndpointRequestRecord): boolean {
  return bodyFormat !== 'NONE' && !isBodylessMethod(method)
}

/** As it is sent. */
export function headerOf({ key, value }: EndpointHeaderRow): HttpHeaderEntry {
  return { key: key.trim(), value }
}

/** Whether the row is on with the value that was typed into it: filled it goes on, emptied off. */
export function isEnabledWith(value: string, row: EndpointHeaderRow): boolean {
  const [wasFilled, isFilled] = [row.value !== '', value !== '']
  return wasFilled === isFilled ? row.enabled : isFilled
}

export function rowsInUse<Row extends EndpointHeaderRow>(rows: readonly Row[]): Row[] {
  return rows.filter(({ enabled, key }) => enabled && key.trim() !== '')
}
