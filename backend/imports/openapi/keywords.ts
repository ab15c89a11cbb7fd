// What a schema says by itself, whatever it refers to.
import type { FieldType } from '../../../contract/api/rows.ts'
import { parseExactJson } from '../../../contract/json/exactJson.ts'
import { readJsonNumber } from '../../../contract/json/exactNumber.ts'
import { typeOfSample } from '../fields.ts'
import { isNumber, isObject, listOf, textOf, type Value } from '../values.ts'

export function typeOf(schema: Value, properties: ReadonlyMap<string, unknown>): FieldType {
  const types: readonly unknown[] = Array.isArray(schema.type) ? schema.type : [schema.type]
  const type = types.find((name) => name !== 'null')
  if (type === 'array' || (type === undefined && isObject(schema.items))) return 'ARRAY'
  if (type === 'object' || properties.size > 0 || isObject(schema.additionalProperties)) {
    return 'OBJECT'
  }
  if (type === 'integer' || type === 'number') return 'NUMBER'
  if (type === 'boolean') return 'BOOLEAN'
  const [allowed] = listOf(allowedIn(schema))
  if (type === undefined && allowed !== undefined) return typeOfSample(allowed)
  return schema.format === 'date' || schema.format === 'date-time' ? 'ISO8601' : 'STRING'
}

export function exampleOf(schema: Value): unknown {
  return schema.example ?? listOf(schema.examples)[0] ?? undefined
}

/** Some files give JSON examples as text. */
export function parsed(example: unknown): unknown {
  if (typeof example !== 'string' || !/^\s*[[{]/.test(example)) return example
  try {
    return parseExactJson(example)
  } catch {
    return example
  }
}

export function allowedIn(schema: Value): unknown {
  return schema.const === undefined ? schema.enum : [schema.const]
}

export function lengthOf(schema: Value): string {
  const [shortest, longest] = [schema.minLength, schema.maxLength].map((length) =>
    isNumber(length) ? textOf(readJsonNumber(textOf(length))) : '',
  )
  return longest && shortest ? `${shortest}~${longest}` : (longest ?? '')
}

export function isFile({ type, format, contentMediaType }: Value): boolean {
  return type === 'file' || format === 'binary' || contentMediaType === 'application/octet-stream'
}
