import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import type { BodyFieldRowBody, BodyFormat, ErrorResponseBody } from '../../contract/api/rows.ts'
import { XML_NOTE } from '../../contract/api/xmlNotes.ts'
import { Comparison } from '../base/comparison.ts'

export const documentComparison = new Comparison<DocumentBodyInput>({
  '문서 제목': (content) => content.title,
  '문서 설명': (content) => content.description,
  메서드·경로: (content) => [content.method, content.endpoint],
  '경로 파라미터': (content) => content.pathParameters,
  '쿼리 파라미터': (content) => content.queryParameters,
  '요청 헤더': (content) => content.headers,
  '요청 본문': (content) =>
    body(content.requestBodyFormat, content.requestBodyRaw, content.requestFields),
  '응답 본문': (content) =>
    body(content.responseBodyFormat, content.responseBodyRaw, content.responseFields),
  '오류 응답': (content) => errors(content.errorResponses),
  본문: ({ documentType, content }) => [
    documentType,
    documentType === 'INTERFACE' ? withoutIds(content) : content,
  ],
})

/**
 * Opening and saving a document unchanged is no change: the editor makes the raw text of a JSON body anew, keeps
 * no examples of what has children to show, and prints XML in its own way.
 */
function body(format: BodyFormat, raw: string, fields: readonly BodyFieldRowBody[]) {
  return format === 'JSON' ? [format, comparableFields(fields)] : [format, comparableXml(raw)]
}

function errors(responses: readonly ErrorResponseBody[]) {
  return responses.map((response) => ({
    ...response,
    fields: comparableFields(response.fields),
    bodyRaw: comparableXml(response.bodyRaw),
  }))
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
function withoutIds(json: string) {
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
