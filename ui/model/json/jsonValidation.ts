import { normalizeJsonLike } from '../../../contract/json/jsonLike.ts'
import { translate } from '../../core/language/translate.ts'
import { JsonPlaceError } from './jsonFormatter.ts'
import { type JsonReading, readJson } from './jsonText.ts'

export interface JsonValidation {
  readonly isEmpty: boolean
  readonly isValid: boolean
  /** As `readJson` reads it; write it with `formatJson`. */
  readonly parsed: unknown
  /** The text itself, indented by two blanks; empty when invalid. */
  readonly pretty: string
  /** The same without any blanks between its parts. */
  readonly compact: string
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
    return new ValidJson(readJson(text), 'json')
  } catch (error) {
    const place = error instanceof JsonPlaceError ? placeOf(text, error.offset) : null
    if (!allowJsonLike) return invalid(parserMessage(text), place)
    return validateJsonLike(text, place)
  }
}

function validateJsonLike(text: string, place: TextPlace | null): JsonValidation {
  try {
    return new ValidJson(readJson(normalizeJsonLike(text)), 'json-like')
  } catch {
    // The rewritten text is none that the author knows.
    return invalid(translate('순수 JSON 또는 JSON-like 객체/배열만 지원합니다'), place)
  }
}

/** A class for the same reason as the reading. */
class ValidJson implements JsonValidation {
  readonly isEmpty = false
  readonly isValid = true
  readonly pretty: string
  readonly errorMessage = ''
  readonly line = null
  readonly column = null
  readonly inputKind: JsonValidation['inputKind']
  private readonly reading: JsonReading

  constructor(reading: JsonReading, inputKind: JsonValidation['inputKind']) {
    this.pretty = reading.pretty
    this.inputKind = inputKind
    this.reading = reading
  }

  get compact(): string {
    return this.reading.compact
  }

  get parsed(): unknown {
    return this.reading.value
  }
}

function invalid(errorMessage: string, place: TextPlace | null = null): JsonValidation {
  return {
    isEmpty: false,
    isValid: false,
    parsed: null,
    pretty: '',
    compact: '',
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
