import { joinEnumValues } from '../../contract/api/enumValues.ts'
import { formatJson, isPlainObject } from '../../contract/json/exactJson.ts'
import { ExactNumber } from '../../contract/json/exactNumber.ts'

/** A JSON object of which nothing is known yet. */
export type Value = Readonly<Record<string, unknown>>

export const isObject: (value: unknown) => value is Value = isPlainObject

export function isNumber(value: unknown): value is number | ExactNumber {
  return typeof value === 'number' || value instanceof ExactNumber
}

export function objectOf(value: unknown): Value {
  return isObject(value) ? value : {}
}

export function listOf(value: unknown): readonly unknown[] {
  return Array.isArray(value) ? value : []
}

/** A member that the object has itself: names from outside may be those of built-in methods. */
export function member(value: unknown, name: string): unknown {
  return isObject(value) && Object.hasOwn(value, name) ? value[name] : undefined
}

export function textOf(value: unknown): string {
  if (typeof value === 'string') return value.trim()
  if (value === undefined || value === null) return ''
  return typeof value === 'object' ? formatJson(value, 0) : String(value)
}

/** A part of an address as people read it. */
export function decoded(part: string): string {
  try {
    return decodeURIComponent(part)
  } catch {
    return part
  }
}

export function enumText(values: unknown): string {
  const texts = listOf(values).filter((value) => value !== null)
  return joinEnumValues([...new Set(texts.map(textOf).filter(Boolean))])
}
