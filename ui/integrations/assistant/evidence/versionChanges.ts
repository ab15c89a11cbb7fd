import type { DocumentBody, DocumentVersionDetail } from '../../../../contract/api/documents.ts'
import { keyedHeaders } from '../../../../contract/api/keyedHeaders.ts'
import type {
  BodyFieldRow,
  HeaderRow,
  ParameterRow,
  ParameterRowBody,
} from '../../../../contract/api/rows.ts'
import { isSecretName } from '../../../../contract/api/secretNames.ts'
import { hiddenValue } from '../../../core/secrets/hiddenValue.ts'
import { maskTextProperty } from './mask.ts'

/** Which members are compared as they stand, in the order in which the tool reads them. */
type Properties<Whole> = Readonly<Record<keyof Whole, boolean>>

const DOCUMENT_PROPERTIES: Properties<Omit<DocumentBody, keyof ReturnType<typeof diffLists>>> = {
  title: true,
  description: true,
  method: true,
  endpoint: true,
  content: true,
  requestBodyFormat: true,
  requestBodyRaw: true,
  responseBodyFormat: true,
  responseBodyRaw: true,
  documentType: false,
  errorResponses: false,
}
const PARAMETER_PROPERTIES: Properties<Omit<ParameterRowBody, 'keyName'>> = {
  dataType: true,
  required: true,
  defaultValue: true,
  enumValues: true,
  description: true,
  // Where people leave real keys.
  exampleValue: false,
  sortOrder: false,
}
const LONGEST_PROPERTY = 2000

export function diffVersions(before: DocumentVersionDetail, after: DocumentVersionDetail) {
  return {
    versionNumber: before.versionNumber,
    ...diffLists(before, after),
    properties: diffProperties(before, after, DOCUMENT_PROPERTIES, (value, property) =>
      typeof value === 'string' ? maskTextProperty(property, value, LONGEST_PROPERTY) : value,
    ),
  }
}

function diffLists(before: DocumentVersionDetail, after: DocumentVersionDetail) {
  return {
    queryParameters: diffParameters(before.queryParameters, after.queryParameters),
    pathParameters: diffParameters(before.pathParameters, after.pathParameters),
    requestFields: diffFields(before.requestFields, after.requestFields),
    responseFields: diffFields(before.responseFields, after.responseFields),
    headers: {
      added: headersOnlyIn(after.documentHeaders, before.documentHeaders),
      removed: headersOnlyIn(before.documentHeaders, after.documentHeaders),
    },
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

function diffProperties<Name extends string>(
  before: Readonly<Record<Name, unknown>>,
  after: Readonly<Record<Name, unknown>>,
  properties: Readonly<Record<Name, boolean>>,
  show: (value: unknown, property: Name) => unknown,
) {
  return (Object.keys(properties) as Name[])
    .filter((property) => properties[property] && before[property] !== after[property])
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
  return keyedHeaders(rows)
    .map(({ keyName }) => keyName)
    .filter((name) => !known.has(name.toLowerCase()))
}

function firstByKey<Row>(rows: readonly Row[], keyOf: (row: Row) => string): Map<string, Row> {
  const found = new Map<string, Row>()
  for (const row of rows) if (!found.has(keyOf(row))) found.set(keyOf(row), row)
  return found
}
