import type { ParameterRowBody } from '../../../contract/api/rows.ts'
import { sampleValueOf } from '../../../contract/api/sampleValue.ts'
import { pathPlaceholder, replacePathParams } from './pathTemplate.ts'

/** Stands in previews where a category has no base URL. */
export const PLACEHOLDER_BASE_URL = 'https://api.example.com'

/** What a request address is made of, in a document that readers see. */
interface StoredRequest {
  readonly baseUrl: string | null
  readonly endpoint: string | null
  readonly pathParameters: readonly ParameterRowBody[]
  readonly queryParameters: readonly ParameterRowBody[]
}

interface Sample {
  readonly key: string
  readonly value: string
}

export function trimBaseUrl(baseUrl: string | null | undefined): string {
  return (baseUrl ?? '').trim().replace(/\/$/, '')
}

/** The address with the sample values of its parameters; without a base URL it begins with the path. */
export function documentRequestUrl(detail: StoredRequest): string {
  const path = fillPath(detail.endpoint ?? '', detail.pathParameters.map(sampleOf))
  const query = writeQuery(detail.queryParameters)
  return `${trimBaseUrl(detail.baseUrl)}${path}${query}`
}

function sampleOf(row: ParameterRowBody): Sample {
  return { key: row.keyName.trim(), value: sampleValueOf(row) }
}

/** A parameter without a sample keeps its braces. */
function fillPath(path: string, samples: readonly Sample[]): string {
  const valueByKey = new Map(samples.map(({ key, value }) => [key, value]))
  return replacePathParams(path, (name) => {
    const value = name && valueByKey.get(name)
    return value ? encodeUrlPart(value) : pathPlaceholder(name)
  })
}

/** A parameter without a sample is left out, unless the call needs it. */
function writeQuery(parameters: readonly ParameterRowBody[]): string {
  const query = new URLSearchParams()
  for (const parameter of parameters) {
    const { key, value } = sampleOf(parameter)
    if (key && value) query.set(key, value)
    else if (key && parameter.required && !query.has(key)) query.set(key, pathPlaceholder(key))
  }
  // What is to be filled in reads as it does in the path.
  const text = query.toString().replace(/=%7B([\w.-]+)%7D(?=&|$)/g, '={$1}')
  return text && `?${text}`
}

/** `encodeURIComponent` for any text: alone it throws when the half of an emoji was cut off. */
export function encodeUrlPart(text: string): string {
  return encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\ufffd'))
}
