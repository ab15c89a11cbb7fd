import type { BodyFieldRowBody, FieldType } from '../../contract/api/rows.ts'
import { numbered } from '../documents/content.ts'
import { isObject } from './values.ts'

export type Field = Omit<BodyFieldRowBody, 'sortOrder'>

export const EMPTY_FIELD: Field = {
  fieldName: '',
  type: 'STRING',
  required: false,
  exampleValue: '',
  defaultValue: '',
  enumValues: '',
  description: '',
  length: '',
  depth: 0,
}

/** More rows than anybody reads; files that refer back and forth would else unfold without end. */
const MOST_ROWS = 500

/** The rows of one body while they are collected, down to a depth. */
export class FieldList {
  readonly rows: Field[] = []
  readonly deepest: number

  constructor(deepest: number) {
    this.deepest = deepest
  }

  get full(): boolean {
    return this.rows.length > MOST_ROWS
  }

  add(field: Field) {
    this.rows.push(field)
  }
}

/** Collects as many whole levels of a body as fit. */
export function collectFields(collect: (fields: FieldList) => void): readonly BodyFieldRowBody[] {
  for (const deepest of [50, 6, 4, 3, 2, 1, 0]) {
    const fields = new FieldList(deepest)
    collect(fields)
    if (!fields.full || deepest === 0) return numbered(fields.rows.slice(0, MOST_ROWS))
  }
  return []
}

/** The rows that describe a sample, as the editor makes them from a pasted one. */
export function fieldsOfSample(sample: unknown): readonly BodyFieldRowBody[] {
  return collectFields((fields) => addSample(fields, rootMembers(sample), 0))
}

/** A body that is no object is described by one row. */
export function rootMembers(sample: unknown): Readonly<Record<string, unknown>> {
  if (isObject(sample)) return sample
  if (sample === undefined || sample === null) return {}
  return Array.isArray(sample) ? { items: sample } : { value: sample }
}

export function addSample(
  fields: FieldList,
  members: Readonly<Record<string, unknown>>,
  depth: number,
) {
  for (const [fieldName, value] of Object.entries(members)) {
    if (fields.full) return
    const inner = Array.isArray(value) ? value[0] : value
    fields.add({
      ...EMPTY_FIELD,
      fieldName,
      type: typeOfSample(value),
      exampleValue: exampleText(value),
      depth,
    })
    if (isObject(inner) && depth < fields.deepest) addSample(fields, inner, depth + 1)
  }
}

function typeOfSample(value: unknown): FieldType {
  if (Array.isArray(value)) return 'ARRAY'
  if (isObject(value)) return 'OBJECT'
  if (typeof value === 'number') return 'NUMBER'
  if (typeof value === 'boolean') return 'BOOLEAN'
  return typeof value === 'string' && ISO_DATE.test(value.trim()) ? 'ISO8601' : 'STRING'
}

const ISO_DATE = /^\d{4}-\d{2}-\d{2}([T ]\d{2}:\d{2}(:\d{2}(\.\d{1,3})?)?(Z|[+-]\d{2}:\d{2})?)?$/

/** Empty for values whose members are described by rows of their own. */
export function exampleText(value: unknown): string {
  if (value === undefined || isObject(value)) return ''
  if (Array.isArray(value)) return isObject(value[0]) ? '' : JSON.stringify(value)
  return String(value)
}
