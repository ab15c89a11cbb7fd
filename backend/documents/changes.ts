import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import type { BodyFieldRowBody, ErrorResponseBody } from '../../contract/api/rows.ts'
import { XML_NOTE } from '../../contract/api/xmlNotes.ts'
import { comparisonOf } from '../base/comparison.ts'

export const documentComparison = comparisonOf<DocumentBodyInput>()({
  '문서 제목': { members: ['title'] },
  '문서 설명': { members: ['description'] },
  메서드·경로: { members: ['method', 'endpoint'] },
  '경로 파라미터': { members: ['pathParameters'] },
  '쿼리 파라미터': { members: ['queryParameters'] },
  '요청 헤더': { members: ['headers'] },
  '요청 본문': {
    members: ['requestBodyFormat', 'requestBodyRaw', 'requestFields'],
    count: ({ requestBodyFormat, requestBodyRaw, requestFields }) => ({
      requestBodyFormat,
      requestBodyRaw: requestBodyFormat === 'JSON' ? undefined : comparableXml(requestBodyRaw),
      requestFields: requestBodyFormat === 'JSON' ? comparableFields(requestFields) : undefined,
    }),
  },
  '응답 본문': {
    members: ['responseBodyFormat', 'responseBodyRaw', 'responseFields'],
    count: ({ responseBodyFormat, responseBodyRaw, responseFields }) => ({
      responseBodyFormat,
      responseBodyRaw: responseBodyFormat === 'JSON' ? undefined : comparableXml(responseBodyRaw),
      responseFields: responseBodyFormat === 'JSON' ? comparableFields(responseFields) : undefined,
    }),
  },
  '오류 응답': {
    members: ['errorResponses'],
    count: ({ errorResponses }) => ({ errorResponses: errorResponses.map(comparableError) }),
  },
  본문: {
    members: ['documentType', 'content'],
    count: ({ documentType, content }) => ({
      documentType,
      content: documentType === 'INTERFACE' ? withoutIds(content) : content,
    }),
  },
})

// Opening and saving a document unchanged is no change: the editor makes the raw text of a JSON body anew, keeps
// no examples of what has children to show, and prints XML in its own way.

function comparableError(response: ErrorResponseBody) {
  return {
    ...response,
    fields: comparableFields(response.fields),
    bodyRaw: comparableXml(response.bodyRaw),
  }
}

function comparableFields(fields: readonly BodyFieldRowBody[]) {
  return fields.map((row, index) => {
    const hasChildren = (fields[index + 1]?.depth ?? 0) > row.depth
    const isShownByChildren = row.type === 'OBJECT' || (row.type === 'ARRAY' && hasChildren)
    return isShownByChildren ? { ...row, exampleValue: '' } : row
  })
}

/** Tags and texts without the way in which they are laid out and quoted. */
function comparableXml(xml: string): string {
  return xml
    .split(/(<[^<>]*>)/)
    .map((part, index) => (index % 2 === 1 ? comparableTag(part) : part.trim()))
    .join('')
    .replace(/<([^\s<>/]+)( [^<>]*)?><\/\1>/g, '<$1$2/>')
    .replaceAll('&quot;', '"')
    .replaceAll('&apos;', "'")
}

/** The editor keeps neither the declaration nor comments, except those that hold descriptions and flags. */
function comparableTag(tag: string): string {
  if (tag.startsWith('<?xml')) return ''
  if (tag.startsWith('<!--')) return XML_NOTE.test(tag.slice(4, -3)) ? tag : ''
  return tag
    .replace(/\s+/g, ' ')
    .replace(/ ?= ?(["'])/g, '=$1')
    .replace(/='([^'"]*)'/g, '="$1"')
    .replace(/ (\/?>)$/, '$1')
}

/** A row of an interface specification is the same when it was removed and written again. */
export function withoutIds(json: string): string {
  try {
    return JSON.stringify(
      JSON.parse(json, (name, value) => {
        if (name === 'id') return undefined
        return typeof value === 'string' ? value.trim() : value
      }),
    )
  } catch {
    return json
  }
}
