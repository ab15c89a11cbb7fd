import { translate } from '../../../core/language/translate.ts'
import { withinSentence } from '../../../core/language/withinSentence.ts'
import { blankToNull } from './exportBundle.ts'

/**
 * Readers of one member of an object from outside. Each fails with a message that names the member:
 * by its translated label, or as the file writes it.
 */

export type JsonObject = Readonly<Record<string, unknown>>

export function readRequiredString(object: JsonObject, name: string, label: string): string {
  const value = object[name]
  return typeof value === 'string'
    ? value
    : fail(translate('{0} 정보를 읽지 못했습니다.', { 0: withinSentence(label) }))
}

/** Trimmed; null when missing or blank. */
export function readOptionalString(object: JsonObject, name: string): string | null {
  const value = object[name] ?? null
  return value === null || typeof value === 'string' ? blankToNull(value) : failValue(name)
}

/** A text out of a set, written exactly as there. */
export function readChoice<Choice extends string>(
  object: JsonObject,
  name: string,
  label: string,
  choices: readonly Choice[],
  unsupportedText: string,
): Choice {
  const value = readRequiredString(object, name, label)
  return choices.find((choice) => choice === value) ?? fail(unsupportedText)
}

export function readRequiredNumber(object: JsonObject, name: string, label: string): number {
  const value = object[name]
  return isFiniteNumber(value)
    ? value
    : fail(translate('{0} 정보를 읽지 못했습니다.', { 0: withinSentence(label) }))
}

export function readOptionalNumber(object: JsonObject, name: string): number | null {
  const value = object[name] ?? null
  return value === null || isFiniteNumber(value) ? value : failValue(name)
}

export function readBoolean(object: JsonObject, name: string): boolean {
  const value = object[name]
  return typeof value === 'boolean' ? value : failValue(name)
}

/** Category names from the root, trimmed. */
export function readPathSegments(object: JsonObject, name: string): string[] {
  const value = object[name]
  if (Array.isArray(value) && value.every((segment) => typeof segment === 'string')) {
    return value.map((segment) => segment.trim())
  }
  return fail(translate('{0} 경로 정보를 읽지 못했습니다.', { 0: name }))
}

export function readList<Item>(
  object: JsonObject,
  name: string,
  readItem: (value: unknown) => Item,
): Item[] {
  const value = object[name]
  if (Array.isArray(value)) return value.map((item) => readItem(item))
  return fail(translate('{0} 목록을 읽지 못했습니다.', { 0: name }))
}

export function fail(message: string): never {
  throw new Error(message)
}

function failValue(name: string): never {
  return fail(translate('{0} 값을 읽지 못했습니다.', { 0: name }))
}

function isFiniteNumber(value: unknown): value is number {
  return typeof value === 'number' && Number.isFinite(value)
}
