import type { DocumentBody } from '../../../../contract/api/documents.ts'
import type { BodyFieldRow, ParameterRow } from '../../../../contract/api/rows.ts'
import { nothingLeft } from '../../../core/nothingLeft.ts'

/** Bodies and guides would fill the room that the fields need. */
type Summarized = Omit<
  DocumentBody,
  | 'documentType'
  | 'content'
  | 'requestBodyFormat'
  | 'requestBodyRaw'
  | 'responseBodyFormat'
  | 'responseBodyRaw'
  | 'errorResponses'
>

export type AiDocumentSummary = ReturnType<typeof summarizeDocumentForAi>

const LONGEST = { description: 1500, rowText: 300, defaultValue: 200 }

/** Without header values and examples: that is where people leave real keys. */
export function summarizeDocumentForAi(document: Summarized) {
  const {
    title,
    description,
    method,
    endpoint,
    pathParameters,
    queryParameters,
    headers,
    requestFields,
    responseFields,
    ...others
  } = document
  nothingLeft(others)
  return {
    title,
    description: description.slice(0, LONGEST.description),
    method,
    endpoint,
    pathParameters: pathParameters.map(summarizeParameter),
    queryParameters: queryParameters.map(summarizeParameter),
    headers: headers.map(({ keyName, description }) => ({
      keyName,
      description: description.slice(0, LONGEST.rowText),
    })),
    requestFields: requestFields.map(summarizeField),
    responseFields: responseFields.map(summarizeField),
  }
}

function summarizeParameter(row: ParameterRow) {
  return {
    keyName: row.keyName,
    dataType: row.dataType,
    required: row.required,
    description: row.description.slice(0, LONGEST.rowText),
    defaultValue: row.defaultValue.slice(0, LONGEST.defaultValue),
    enumValues: row.enumValues.slice(0, LONGEST.rowText),
  }
}

function summarizeField({ fieldName, type, required, depth, description }: BodyFieldRow) {
  return { fieldName, type, required, depth, description: description.slice(0, LONGEST.rowText) }
}
