import type { DocumentVersionDetail } from '../../../../contract/api/documents.ts'
import type { BodyFieldRow, HeaderRow, ParameterRow } from '../../../../contract/api/rows.ts'
import { hiddenValue, isSecretName } from '../../../core/screens/secretNames.ts'
import { maskTextProperty } from './mask.ts'

const DOCUMENT_PROPERTIES = [
  'title',
  'description',
  'method',
  'endpoint',
  'content',
  'requestBodyFormat',
  'requestBodyRaw',
  'responseBodyFormat',
  'responseBodyRaw',
] as const
const PARAMETER_PROPERTIES = [
  'dataType',
  'required',
  'defaultValue',
  'enumValues',
  'description',
] as const
const LONGEST_PROPERTY = 2000

export function diffVersions(before: DocumentVersionDetail, after: DocumentVersionDetail) {
  return {
    versionNumber: before.versionNumber,
    queryParameters: diffParameters(before.queryParameters, after.queryParameters),
    pathParameters: diffParameters(before.pathParameters, after.pathParameters),
    requestFields: diffFields(before.requestFields, after.requestFields),
    responseFields: diffFields(before.responseFields, after.responseFields),
    headers: {
      added: headersOnlyIn(after.documentHeaders, before.documentHeaders),
      removed: headersOnlyIn(before.documentHeaders, after.documentHeaders),
    },
    properties: diffProperties(before, after, DOCUMENT_PROPERTIES, (value, property) =>
      value === null ? null : maskTextProperty(property, value, LONGEST_PROPERTY),
    ),
  }
}

function diffParameters(before: readonly ParameterRow[], after: readonly ParameterRow[]) {
  const earlier = firstByKey(before, (row) => row.keyName)
  const later = firstByKey(after, (row) => row.keyName)
  return {
    added: [...later.keys()].filter((name) => !earlier.has(name)),
    removed: [...earlier.keys()].filter((name) => !later.has(name)),
    changed: after.flatMap((row) => {
      const { keyName } = row
      // The general masking goes by property names, and would not know "before" and "after".
      const changes = diffProperties(
        earlier.get(keyName) ?? row,
        row,
        PARAMETER_PROPERTIES,
        (value, property) =>
          isSecretName(keyName) && property.includes('Value') ? hiddenValue() : value,
      )
      return changes.length > 0 ? [{ keyName, changes }] : []
    }),
  }
}

function diffFields(beforeRows: readonly BodyFieldRow[], afterRows: readonly BodyFieldRow[]) {
  const before = withPaths(beforeRows)
  const after = withPaths(afterRows)
  const earlier = firstByKey(before, (field) => field.key)
  const later = firstByKey(after, (field) => field.key)
  return {
    added: after.filter(({ key }) => !earlier.has(key)),
    removed: before.filter(({ key }) => !later.has(key)),
    changed: after
      .map((field) => ({ before: earlier.get(field.key) ?? field, after: field }))
      .filter((pair) => JSON.stringify(pair.before) !== JSON.stringify(pair.after)),
  }
}

function diffProperties<Row, Property extends keyof Row>(
  before: Row,
  after: Row,
  properties: readonly Property[],
  show: (value: Row[Property], property: Property) => unknown,
) {
  return properties
    .filter((property) => before[property] !== after[property])
    .map((property) => ({
      property,
      before: show(before[property], property),
      after: show(after[property], property),
    }))
}

function withPaths(rows: readonly BodyFieldRow[]) {
  let path: string[] = []
  return rows.map(({ fieldName, depth, type, required, description }) => {
    path = [...path.slice(0, depth), fieldName]
    return { key: path.join('.'), type, required, description }
  })
}

function headersOnlyIn(rows: readonly HeaderRow[], others: readonly HeaderRow[]): string[] {
  const known = new Set(others.map(({ keyName }) => keyName.toLowerCase()))
  return rows.map(({ keyName }) => keyName).filter((name) => !known.has(name.toLowerCase()))
}

function firstByKey<Row>(rows: readonly Row[], keyOf: (row: Row) => string): Map<string, Row> {
  const found = new Map<string, Row>()
  for (const row of rows) if (!found.has(keyOf(row))) found.set(keyOf(row), row)
  return found
}
