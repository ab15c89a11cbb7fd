/**
 * The JSON of an object or a list in the notation that people copy from code: with comments, single quotes, names
 * without quotes and trailing commas; or with the blanks and quotes of office programs. Empty for any other text;
 * whether it is right, its reader finds out.
 */
export function normalizeJsonLike(text: string): string {
  const withoutComments = stripJsonComments(plainQuotes(text))
  if (!/^\s*[{[]/.test(withoutComments)) return ''
  const withDoubleQuotes = singleQuotedToJson(withoutComments)
  return dropTrailingCommas(quoteBareKeys(withDoubleQuotes)).trim()
}

// Each pass goes from one text or mark of interest to the next; texts in quotes may be unclosed.
const DOUBLE_QUOTED = String.raw`"[^"\\]*(?:\\[\s\S][^"\\]*)*\\?"?`
const SINGLE_QUOTED = String.raw`'([^'\\]*(?:\\[\s\S][^'\\]*)*)\\?'?`
const COMMENT = String.raw`//[^\n\v]*|/\*[\s\S]*?(?:\*/|$)`
/** None that JSON has, such as the non-breaking one. */
const BLANK = String.raw`[^\S \t\r\n]+`

const QUOTED_OR_COMMENT = new RegExp(`${DOUBLE_QUOTED}|${SINGLE_QUOTED}|${COMMENT}|${BLANK}`, 'g')
const QUOTED = new RegExp(`${DOUBLE_QUOTED}|${SINGLE_QUOTED}`, 'g')
const QUOTED_OR_KEY = new RegExp(
  String.raw`${DOUBLE_QUOTED}|([{,]\s*)([\p{L}_$][\p{L}\d_$]*)(?=\s*:)`,
  'gu',
)
const QUOTED_OR_TRAILING_COMMA = new RegExp(String.raw`${DOUBLE_QUOTED}|,(?=\s*[}\]])`, 'g')
const ESCAPE = /\\(?:u([\da-fA-F]{4})|x([\da-fA-F]{2})|([\s\S]))/g

const CONTROL_ESCAPES: Readonly<Record<string, string>> = {
  b: '\b',
  f: '\f',
  n: '\n',
  r: '\r',
  t: '\t',
  v: '\v',
  0: '\0',
}

/** Word has its own. Excel puts some around a cell of several lines, and doubles those in it. */
function plainQuotes(text: string): string {
  const [, cell] = /^\s*"([{[].*)"\s*$/s.exec(text) ?? []
  if (cell) return cell.replaceAll('""', '"')
  return /["']/.test(text) ? text : text.replace(/[\u201c\u201d]/g, '"')
}

function stripJsonComments(text: string): string {
  return text.replace(QUOTED_OR_COMMENT, (found) =>
    /^["']/.test(found) ? found : found.replace(/[^\n]/g, ' '),
  )
}

function singleQuotedToJson(text: string): string {
  return text.replace(QUOTED, (found, content?: string) =>
    content === undefined ? found : JSON.stringify(decodeJsonLikeEscapes(content)),
  )
}

function decodeJsonLikeEscapes(text: string): string {
  return text.replace(ESCAPE, (_, unit?: string, byte?: string, character = '') => {
    const code = unit ?? byte
    if (code !== undefined) return String.fromCharCode(Number.parseInt(code, 16))
    return CONTROL_ESCAPES[character] ?? character
  })
}

function quoteBareKeys(text: string): string {
  return text.replace(QUOTED_OR_KEY, (found, before?: string, name?: string) =>
    name === undefined ? found : `${before}"${name}"`,
  )
}

function dropTrailingCommas(text: string): string {
  return text.replace(QUOTED_OR_TRAILING_COMMA, (found) => (found === ',' ? '' : found))
}
