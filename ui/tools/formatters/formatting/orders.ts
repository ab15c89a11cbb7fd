import type { ApiSpecDetection, JsonStructureCounts } from '../../../model/json/jsonStructure.ts'
import { DEFAULT_SQL_DIALECT, type SqlDialect, type SqlDialectChoice } from './sqlDialects.ts'

/** What the page asks of the worker, and what it gets back. Texts come back in Korean. */

export interface JsonFormatOptions {
  readonly kind: 'json'
  readonly allowJsonLike: boolean
}

export interface SqlFormatOptions {
  readonly kind: 'sql'
  readonly dialect: SqlDialectChoice
  readonly keywordCase: 'upper' | 'preserve' | 'lower'
  readonly tabWidth: 2 | 4
}

export type FormatOptions = JsonFormatOptions | SqlFormatOptions

export interface FormatOrder<Options = FormatOptions> {
  readonly text: string
  readonly options: Options
}

export interface TextSize {
  readonly bytes: number
  readonly lines: number
}

export interface FormatError {
  readonly message: string
  readonly line: number | null
  readonly column: number | null
}

/** A blank text has neither `formatted` nor `error`. */
export interface FormatResult {
  readonly size: TextSize
  readonly formatted: (TextSize & { readonly text: string }) | null
  readonly error: FormatError | null
}

export interface JsonFormatResult extends FormatResult {
  readonly isJsonLike: boolean
  readonly compactBytes: number | null
  readonly counts: JsonStructureCounts | null
  readonly spec: ApiSpecDetection | null
}

export interface SqlFormatResult extends FormatResult {
  /** The dialect that formatted the text, else the first that was tried. */
  readonly language: SqlDialect
  readonly statementCount: number
  readonly joinCount: number
}

export type ResultOf<Options extends FormatOptions> = {
  json: JsonFormatResult
  sql: SqlFormatResult
}[Options['kind']]

const NOTHING: FormatResult = { size: { bytes: 0, lines: 0 }, formatted: null, error: null }

export const EMPTY_RESULTS: { readonly json: JsonFormatResult; readonly sql: SqlFormatResult } = {
  json: { ...NOTHING, isJsonLike: false, compactBytes: null, counts: null, spec: null },
  sql: { ...NOTHING, language: DEFAULT_SQL_DIALECT, statementCount: 0, joinCount: 0 },
}

export function emptyResultOf<Options extends FormatOptions>(options: Options): ResultOf<Options> {
  const kind: Options['kind'] = options.kind
  return EMPTY_RESULTS[kind]
}
