import type { DocumentBody } from '../../../../contract/api/documents.ts'
import type { BodyFieldRow, ParameterRow } from '../../../../contract/api/rows.ts'

export type AiDocumentSummary = ReturnType<typeof summarizeDocumentForAi>

const LONGEST = { description: 1500, rowText: 300, defaultValue: 200 }

/** Without header values and examples: that is where people leave real keys. */
export function summarizeDocumentForAi(document: DocumentBody) {
  return {
    title: document.title,
    description: document.description.slice(0, LONGEST.description),
    method: document.method,
    endpoint: document.endpoint,
    pathParameters: document.pathParameters.map(summarizeParameter),
    queryParameters: document.queryParameters.map(summarizeParameter),
    headers: document.headers.map(({ keyName, description }) => ({
      keyName,
      description: description.slice(0, LONGEST.rowText),
    })),
    requestFields: document.requestFields.map(summarizeField),
    responseFields: document.responseFields.map(summarizeField),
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
