/*
 * Makes document versions and their rows from a few arguments, with plain defaults for the rest.
 * Where a builder takes `values`, they are spread last and so override any default.
 */
import { type DocumentVersionDetail, EMPTY_DOCUMENT } from '../../../contract/api/documents.ts'
import type {
  BodyFieldRow,
  ErrorResponse,
  HeaderRow,
  ParameterRow,
} from '../../../contract/api/rows.ts'

/** Its id is a hundred more than its number. */
export function aVersion(
  versionNumber: number,
  values: Partial<DocumentVersionDetail> = {},
): DocumentVersionDetail {
  // The day of creation is the version number, so version 3 is made on the third, and numbers from
  // 1 to 31 give real days. `documentHeaders` repeats the given headers unless `values` sets it as
  // well.
  return {
    ...EMPTY_DOCUMENT,
    id: 100 + versionNumber,
    versionNumber,
    title: 'Create order',
    documentType: 'API',
    method: 'POST',
    endpoint: '/v1/orders',
    status: 'PUBLISHED',
    createdAt: `2026-03-${String(versionNumber).padStart(2, '0')}T05:20:00Z`,
    versionComment: null,
    published: false,
    publishedAt: null,
    publishedByName: null,
    categoryId: null,
    sortOrder: 0,
    documentHeaders: values.headers ?? [],
    requestBodyFormat: 'JSON',
    ...values,
  }
}

/**
 * Every row starts with id 0 and order 0, so rows in one list share them unless the caller passes
 * others.
 */
const ROW = { id: 0, sortOrder: 0, description: '' }
const VALUE = { ...ROW, required: false, exampleValue: '', defaultValue: '', enumValues: '' }

export function aHeader(keyName: string, valueExample = ''): HeaderRow {
  return { ...ROW, keyName, valueExample }
}

export function aParameter(keyName: string, values: Partial<ParameterRow> = {}): ParameterRow {
  return { ...VALUE, keyName, location: 'QUERY', dataType: 'STRING', ...values }
}

/** Each blank before the name is one level. */
export function aField(indentedName: string, values: Partial<BodyFieldRow> = {}): BodyFieldRow {
  const fieldName = indentedName.trimStart()
  // The blanks are what `trimStart` took away: two before the name give depth 2. A tab counts as
  // one too.
  const depth = indentedName.length - fieldName.length
  return { ...VALUE, fieldName, depth, section: 'REQUEST', type: 'STRING', length: '', ...values }
}

export function anError(statusCode: number | null, title = ''): ErrorResponse {
  return { ...ROW, statusCode, title, fields: [], bodyRaw: '' }
}
