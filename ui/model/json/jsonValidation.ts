import { translate } from '../../core/language/translate.ts'
import { JsonPlaceError } from './jsonFormatter.ts'
import { readJsonLike } from './jsonLike.ts'
import { type JsonReading, readJson } from './jsonText.ts'

export interface JsonValidation {
  readonly isEmpty: boolean
  readonly isValid: boolean
  /** Numbers that a double can't hold are `ExactNumber`s; write it with `formatJson`. */
  readonly parsed: unknown
  /** Indented by two blanks; empty when invalid. */
  readonly pretty: string
  readonly errorMessage: string
  /** The place of the error, both from 1. */
  readonly line: number | null
  readonly column: number | null
  readonly inputKind: 'json' | 'json-like' | null
}

interface TextPlace {
  readonly line: number
  readonly column: number
}

/** Whether the text is JSON, where it isn't, and how it looks indented. */
export function validateJson(
  text: string,
  { allowJsonLike = false }: { readonly allowJsonLike?: boolean } = {},
): JsonValidation {
  if (!text.trim()) {
    return { ...invalid(translate('JSON 본문을 입력해 주세요.')), isEmpty: true }
  }
  try {
    return valid(readJson(text), 'json')
  } catch (error) {
    const place = error instanceof JsonPlaceError ? placeOf(text, error.offset) : null
    if (!allowJsonLike) return invalid(parserMessage(text), place)
    return validateJsonLike(text, place)
  }
}

function validateJsonLike(text: string, place: TextPlace | null): JsonValidation {
  try {
    return valid(readJsonLike(text), 'json-like')
  } catch (error) {
    return invalid(error instanceof Error ? error.message : '', place)
  }
}

function valid(
  reading: JsonReading,
  inputKind: NonNullable<JsonValidation['inputKind']>,
): JsonValidation {
  return {
    isEmpty: false,
    isValid: true,
    get parsed() {
      return reading.value
    },
    pretty: reading.pretty,
    errorMessage: '',
    line: null,
    column: null,
    inputKind,
  }
}

function invalid(errorMessage: string, place: TextPlace | null = null): JsonValidation {
  return {
    isEmpty: false,
    isValid: false,
    parsed: null,
    pretty: '',
    errorMessage,
    line: place?.line ?? null,
    column: place?.column ?? null,
    inputKind: null,
  }
}

function placeOf(text: string, offset: number): TextPlace {
  const before = text.slice(0, offset)
  return {
    line: before.split('\n').length,
    column: offset - before.lastIndexOf('\n'),
  }
}

/** What the platform's parser says; it accepts a text that is only nested too deeply. */
function parserMessage(text: string): string {
  try {
    JSON.parse(text)
  } catch (error) {
    if (error instanceof Error && error.message) return error.message
  }
  return translate('JSON 형식을 해석하지 못했습니다.')
}
