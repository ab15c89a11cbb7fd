import { makeRowId } from './rowId.ts'
import type { ErrorResponseEditRow, FieldEditRow, ParameterEditRow } from './rows.ts'
import { createXmlElement } from './xml/xmlNode.ts'

export function createParameterRow(idPrefix: 'path' | 'query', key = ''): ParameterEditRow {
  return {
    id: makeRowId(idPrefix),
    key,
    type: 'STRING',
    required: false,
    value: '',
    defaultValue: '',
    enumValues: '',
    description: '',
  }
}

export function createFieldRow(idPrefix: 'body' | 'response'): FieldEditRow {
  return {
    id: makeRowId(idPrefix),
    depth: 0,
    name: '',
    type: 'STRING',
    required: false,
    desc: '',
    example: '',
    defaultValue: '',
    enumValues: '',
    length: '',
  }
}

export function createErrorResponseCard(): ErrorResponseEditRow {
  return {
    id: makeRowId('error-response'),
    statusCode: '',
    title: '',
    description: '',
    fields: [],
    xmlNodes: [createXmlElement('error')],
  }
}
