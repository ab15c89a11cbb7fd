import { formatDialect } from 'sql-formatter'
import { errorText } from '../../../core/errorText.ts'
import { countJsonStructure, detectApiSpec } from '../../../model/json/jsonStructure.ts'
import { validateJson } from '../../../model/json/jsonValidation.ts'
import { countLines, utf8ByteLength } from '../../../model/json/textFigures.ts'
import { withLetters } from '../../../model/json/withLetters.ts'
import { LIBRARY_DIALECTS } from './libraryDialects.ts'
import {
  EMPTY_RESULTS,
  type FormatError,
  type FormatOrder,
  type FormatResult,
  type JsonFormatOptions,
  type JsonFormatResult,
  type SqlFormatOptions,
  type SqlFormatResult,
  type TextSize,
} from './orders.ts'
import { type SqlDialect, sqlDialectCandidates } from './sqlDialects.ts'
import { hideHashes, PARAMETER_TYPES, showHashes } from './sqlParameters.ts'
import { formatInPortions } from './sqlPortions.ts'
import { isSameSql } from './sqlTokens.ts'

/** Takes seconds for a megabyte, so only the worker calls it. */
export function format({ text, options }: FormatOrder): FormatResult {
  return options.kind === 'json' ? formatJsonText(text, options) : formatSqlText(text, options)
}

export function formatJsonText(text: string, options: JsonFormatOptions): JsonFormatResult {
  const unformatted = { ...EMPTY_RESULTS.json, size: sizeOf(text) }
  const validation = validateJson(text, options)
  if (validation.isEmpty) return unformatted
  if (!validation.isValid) {
    const { errorMessage: message, line, column } = validation
    return { ...unformatted, error: { message, line, column } }
  }
  const { parsed, inputKind } = validation
  const [pretty, compact] = [withLetters(validation.pretty), withLetters(validation.compact)]
  return {
    ...unformatted,
    formatted: { text: pretty, ...sizeOf(pretty) },
    isJsonLike: inputKind === 'json-like',
    compactBytes: utf8ByteLength(compact),
    counts: countJsonStructure(parsed),
    spec: detectApiSpec(parsed),
  }
}

export function formatSqlText(text: string, options: SqlFormatOptions): SqlFormatResult {
  const unformatted = { ...EMPTY_RESULTS.sql, size: sizeOf(text), ...summarizeSqlText(text) }
  return text.trim() ? { ...unformatted, ...formatSqlWithFallback(text, options) } : unformatted
}

const UNKNOWN_SQL = 'SQL 문법이나 DB 종류를 확인해 주세요.'

function formatSqlWithFallback(text: string, options: SqlFormatOptions) {
  const candidates = sqlDialectCandidates(options.dialect, text)
  let message = UNKNOWN_SQL
  for (const language of candidates) {
    try {
      const formatted = formatInPortions(text, (part) => formatAs(language, part, options))
      // A dialect that doesn't know an operator or a parameter takes it apart.
      if (!isSameSql(text, formatted, language)) throw new Error(UNKNOWN_SQL)
      return { language, formatted: { text: formatted, ...sizeOf(formatted) } }
    } catch (failure) {
      message = showHashes(errorText(failure, message))
    }
  }
  return { language: candidates[0], error: readSqlError(message) }
}

function formatAs(language: SqlDialect, text: string, { tabWidth, keywordCase }: SqlFormatOptions) {
  if (isTooLong(text)) throw new Error('SQL이 너무 길어 정렬할 수 없습니다. 나누어 입력해 주세요.')
  const formatted = formatDialect(hideHashes(text), {
    dialect: LIBRARY_DIALECTS[language],
    paramTypes: PARAMETER_TYPES,
    tabWidth,
    keywordCase,
    linesBetweenQueries: 1,
    logicalOperatorNewline: 'before',
  })
  const shown = showHashes(formatted)
  // The library ends the line of this command only before some statements.
  return language === 'tsql' ? shown.replace(/^GO +(?=\D)/gim, (go) => `${go.trim()}\n`) : shown
}

/** Where a text cannot be cut into portions: beyond these, one run may exhaust the page's memory. */
const MOST_STATEMENTS = 15_000
const MOST_WORDS_AND_SIGNS = 850_000

function isTooLong(text: string): boolean {
  const wordOrSign = /[\p{L}\d_]+|\S/gu
  let count = 0
  while (count <= MOST_WORDS_AND_SIGNS && wordOrSign.test(text)) count += 1
  return count > MOST_WORDS_AND_SIGNS || text.split(';').length > MOST_STATEMENTS
}

const MOST_MESSAGE_CHARACTERS = 300

/** After its first line the library lists the whole grammar that it expected. */
export function readSqlError(message: string): FormatError {
  const [firstLine = ''] = message.split('\n', 1)
  const isLong = firstLine.length > MOST_MESSAGE_CHARACTERS
  const place =
    /line\s+(\d+)\s+column\s+(\d+)/i.exec(message) ??
    /line\s+(\d+),?\s+col(?:umn)?\s+(\d+)/i.exec(message)
  return {
    message: isLong ? `${firstLine.slice(0, MOST_MESSAGE_CHARACTERS - 1)}…` : firstLine,
    line: place && Number(place[1]),
    column: place && Number(place[2]),
  }
}

function summarizeSqlText(text: string) {
  return {
    statementCount: text.split(';').filter((piece) => piece.trim()).length,
    joinCount: text.match(/\bjoin\b/gi)?.length ?? 0,
  }
}

function sizeOf(text: string): TextSize {
  return { bytes: utf8ByteLength(text), lines: countLines(text) }
}
