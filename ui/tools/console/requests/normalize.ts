// Stored requests may come from an older version, or be damaged: what can be used is kept.
import { BODY_FORMATS } from '../../../../contract/api/rows.ts'
import { isPlainRecord } from '../../../core/isPlainRecord.ts'
import { translate } from '../../../core/language/translate.ts'
import { foldLegacyEndpointAuth } from './legacyAuth.ts'
import {
  createPrefixedId,
  ENDPOINT_TEST_METHODS,
  type EndpointHeaderRow,
  type EndpointParamRow,
  type EndpointRequestRecord,
  type SealedValue,
} from './records.ts'

type Stored = Readonly<Record<string, unknown>>

export function normalizeEndpointRequests(stored: unknown): EndpointRequestRecord[] {
  return normalizeList(stored, 'request', normalizeEndpointRequestRecord)
}

function normalizeEndpointRequestRecord(stored: Stored, id: string): EndpointRequestRecord {
  const { headers, queryParams } = foldLegacyEndpointAuth(
    normalizeList(stored.headers, 'header', normalizeHeaderRow),
    normalizeList(stored.queryParams, 'query', normalizeParamRow),
    stored.auth,
  )
  const title = textOr(stored.title, '')
  return {
    id,
    title: title.trim() ? title : translate('저장된 요청'),
    linkedDocumentId: numberOrNull(stored.linkedDocumentId),
    linkedDocumentLabel: textOr(stored.linkedDocumentLabel, null),
    categoryPath: normalizeStringList(stored.categoryPath),
    method: ENDPOINT_TEST_METHODS.find((method) => method === stored.method) ?? 'GET',
    baseUrl: textOr(stored.baseUrl, ''),
    pathTemplate: textOr(stored.pathTemplate, ''),
    pathParams: normalizeList(stored.pathParams, 'path', normalizeParamRow),
    queryParams,
    headers,
    bodyFormat: BODY_FORMATS.find((format) => format === stored.bodyFormat) ?? 'NONE',
    body: textOr(stored.body, ''),
    sealedBody: normalizeSealedValue(stored.sealedBody),
    updatedAt: textOr(stored.updatedAt, new Date().toISOString()),
    lastRunAt: textOr(stored.lastRunAt, null),
    lastStatusCode: numberOrNull(stored.lastStatusCode),
  }
}

function normalizeParamRow(stored: Stored, id: string): EndpointParamRow {
  const { enabled, ...row } = normalizeHeaderRow(stored, id)
  return { ...row, required: stored.required === true, enabled }
}

function normalizeHeaderRow(stored: Stored, id: string): EndpointHeaderRow {
  return {
    id,
    key: textOr(stored.key, ''),
    value: textOr(stored.value, ''),
    description: textOr(stored.description, ''),
    enabled: stored.enabled !== false,
    sealed: normalizeSealedValue(stored.sealed),
  }
}

function normalizeSealedValue(stored: unknown): SealedValue | undefined {
  const { userId, text } = isPlainRecord(stored) ? stored : ({} as Stored)
  return typeof userId === 'number' && typeof text === 'string' ? { userId, text } : undefined
}

/** Items are edited by their id, so each gets one of its own. */
function normalizeList<Item>(
  stored: unknown,
  idPrefix: string,
  normalize: (item: Stored, id: string) => Item,
): Item[] {
  const taken = new Set([''])
  return (Array.isArray(stored) ? stored : []).filter(isPlainRecord).map((item) => {
    const storedId = textOr(item.id, '')
    const id = taken.has(storedId) ? createPrefixedId(idPrefix) : storedId
    taken.add(id)
    return normalize(item, id)
  })
}

function normalizeStringList(stored: unknown): string[] {
  return Array.isArray(stored) ? stored.map((item) => textOr(item, '').trim()).filter(Boolean) : []
}

function textOr<Other>(value: unknown, otherwise: Other): string | Other {
  return typeof value === 'string' ? value : otherwise
}

function numberOrNull(value: unknown): number | null {
  return typeof value === 'number' ? value : null
}
