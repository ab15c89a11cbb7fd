import type { Id } from '../../../contract/api/common.ts'
import type { DocumentBodyInput } from '../../../contract/api/documents.ts'
import type { ParameterRowBody } from '../../../contract/api/rows.ts'
import { sampleValueOf } from '../../../contract/api/sampleValue.ts'
import type { EndpointTestSeed, SeedRow } from '../../core/screens/endpointTestSeed.ts'
import { bodyPreview } from './bodyPreview.ts'
import { requestHeaders } from './headers.ts'
import { pathParamNames } from './pathTemplate.ts'
import { trimBaseUrl } from './requestUrl.ts'

/** An API document whose `headers` are all that are in force, those of its category included. */
export interface SeedDocument extends DocumentBodyInput {
  readonly documentId: Id | null
  readonly categoryPath: readonly string[]
  readonly baseUrl: string | null
}

export function buildEndpointTestSeed(document: SeedDocument, label: string): EndpointTestSeed {
  const { requestBodyFormat: bodyFormat } = document
  const pathTemplate = document.endpoint ?? ''
  const pathRows = document.pathParameters.map(toSeedRow)
  return {
    title: document.title,
    documentId: document.documentId,
    label,
    categoryPath: document.categoryPath.filter((name) => name.trim() !== ''),
    method: document.method ?? 'GET',
    baseUrl: trimBaseUrl(document.baseUrl),
    pathTemplate,
    pathParams: [...new Set(pathParamNames(pathTemplate))]
      .filter((key) => key !== '')
      .map((key) => pathRows.find((row) => row.key === key) ?? { key, value: '', description: '' }),
    queryParams: document.queryParameters.map(toSeedRow),
    // Without an example, too: the body may be typed in the console.
    headers: requestHeaders(document.headers, bodyFormat),
    bodyFormat,
    body: bodyPreview(bodyFormat, document.requestBodyRaw, document.requestFields).pretty,
  }
}

function toSeedRow(row: ParameterRowBody): SeedRow {
  return {
    key: row.keyName.trim(),
    value: sampleValueOf(row),
    description: row.description,
  }
}
