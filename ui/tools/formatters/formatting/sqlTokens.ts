import type { SqlDialect } from './sqlDialects.ts'
import { SQL_PARAMETER } from './sqlParameters.ts'

/**
 * Whether formatting has changed nothing but white space and the case of keywords. Literals,
 * comments, long operators and names with a sign must be whole for any database that the text may
 * be written for: a wrong choice must not change what it says there.
 */
export function isSameSql(source: string, formatted: string, dialect: SqlDialect): boolean {
  const pattern = dialect === 'mysql' || dialect === 'sql' ? TOKEN_WITH_ESCAPES : TOKEN
  const tokens = formatted.matchAll(pattern)
  for (const [token] of source.matchAll(pattern)) {
    if (!isSameToken(token, tokens.next().value?.[0] ?? '')) return false
  }
  return tokens.next().done === true
}

function isSameToken(one: string, other: string): boolean {
  if (one.trimEnd() === other.trimEnd()) return true
  // The lines of such a comment are indented anew.
  if (one.startsWith('/*')) return withSingleBlanks(one) === withSingleBlanks(other)
  return KEYWORD.test(one) && one.toUpperCase() === other.toUpperCase()
}

function withSingleBlanks(text: string): string {
  return text.replace(/\s+/g, ' ').trim()
}

const KEYWORD = /^\$?[a-z_]+$/i

const LETTER = String.raw`[\p{L}\p{M}\p{N}_$]`
/** What stands before a sign makes it an operator. */
const NOT_AFTER_OPERAND = String.raw`(?<![\p{L}\p{M}\p{N}_$)\]"'\x60])`

const TEXT_PREFIX = String.raw`(?:[@:]|\b[bnx]|\bu&)?`
const ESCAPED_TEXT = String.raw`(?:'[^'\\]*(?:\\[^][^'\\]*)*')+`
const DOLLAR_QUOTED = String.raw`(?<tag>\$\w*\$)[^]*?\k<tag>`
const QUOTED_NAMES = [
  '(?:"[^"]*")+',
  '(?:`[^`]*`)+',
  // In SQL Server; in PostgreSQL the index of a list stands there.
  String.raw`${NOT_AFTER_OPERAND}(?<!\[)\[[\p{L}_][^\],]*\]`,
]

/** In MySQL a `#` begins a comment, in PostgreSQL an operator, in SQL Server a temporary table. */
const HASH_OPERATOR = '#(?:>|-(?!-)|=(?!=))'
const HASH_NAME = `##?${LETTER}+`
const HASHES = [
  String.raw`(?<=\b(?:delete|exists|from|insert|into|join|on|table|update|using)\s+)${HASH_NAME}`,
  String.raw`(?<=${HASH_NAME}(?:\s+${LETTER}+)?\s*,\s*)${HASH_NAME}`,
  String.raw`${HASH_NAME}(?=\.)`,
  `(?!${HASH_OPERATOR})#.*`,
].join('|')

const NAMES_WITH_SIGN = [
  `${NOT_AFTER_OPERAND}(?:@@?|&)${LETTER}+`,
  String.raw`${NOT_AFTER_OPERAND}%(?:s|\(\w+\)s)\b`,
  String.raw`\?\d+`,
]
const NUMBER = String.raw`0x[\da-f]+|\.?\d(?:e[+-]\d|[\w.])*`
const NAME = `${LETTER}(?:${LETTER}|(?!${HASH_OPERATOR})#)*`

/** No operand begins with these: behind another sign they go on with the same operator. */
const FURTHER_SIGN = String.raw`(?:[<>=^|]|%(?!s\b|\()|/(?!\*))`
const OPERATORS = [
  // Ends a comment that has another one in it, where the database allows that.
  String.raw`\*/(?!\*)`,
  `[-+/%&|^!~@#<>=](?:[-+~@#&]?${FURTHER_SIGN})+`,
  String.raw`#-|!?~~?\*?|::|:=|(?<!\.)\*=|@@|@\?|&&|\.\.`,
  String.raw`[<^]@(?!@?${LETTER})|\?\|(?!\|)|\?&(?!&)`,
]

/** The line break before a command of the client, which has a line of its own. */
const COMMAND_LINE = String.raw`\n(?=[ \t]*(?:go\s*$|delimiter\s))`
/** Literals on lines of their own are one; on the same line most databases refuse the second. */
const LITERAL_BREAK = String.raw`\n(?<='[^\S\n]*\n)(?=\s*')`
/** What mappers of Java put between the SQL. */
const XML_TAG = String.raw`</\w+>|<\w+(?:\s+\w+="[^"]*")+\s*/?>`

const TOKEN = tokenPattern(`${TEXT_PREFIX}(?:'[^']*')+`)
const TOKEN_WITH_ESCAPES = tokenPattern(`${TEXT_PREFIX}${ESCAPED_TEXT}`)

function tokenPattern(text: string): RegExp {
  const tokens = [
    String.raw`/\*[^]*?(?:\*/|(?![^]))|--.*`,
    COMMAND_LINE,
    LITERAL_BREAK,
    DOLLAR_QUOTED,
    SQL_PARAMETER,
    // Without the look ahead, every blank would look back over all before it.
    `(?=#)(?:${HASHES})`,
    String.raw`\be${ESCAPED_TEXT}`,
    text,
    ...QUOTED_NAMES,
    ...NAMES_WITH_SIGN,
    NUMBER,
    NAME,
    XML_TAG,
    ...OPERATORS,
    String.raw`\S`,
  ]
  return new RegExp(tokens.join('|'), 'gimu')
}
