import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import type { ErrorResponseBody } from '../../contract/api/rows.ts'
import { comparableFields, comparableXml } from '../../contract/merge/comparable.ts'
import { comparisonOf } from './comparison.ts'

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

function comparableError(response: ErrorResponseBody) {
  return {
    ...response,
    fields: comparableFields(response.fields),
    bodyRaw: comparableXml(response.bodyRaw),
  }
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
