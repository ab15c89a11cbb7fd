type FormatSql = (text: string) => string

const PORTION_CHARACTERS = 20_000
const MOST_TRIES = 8
/** Stands for the next statement: it is set apart only if the semicolon before it ended one. */
const NEXT = 'x'
const BETWEEN_STATEMENTS = '\n\n'

/**
 * What `format` gives for the whole text, a few statements at a time. The library's memory grows
 * with the square of their number, and a worker without memory takes the page down with it.
 */
export function formatInPortions(text: string, format: FormatSql, size = PORTION_CHARACTERS) {
  // Such a region may reach over many statements.
  if (text.includes('sql-formatter-disable')) return format(text)
  const parts: string[] = []
  let start = 0
  for (;;) {
    const portion = formatPortion(text, start, size, format)
    if (!portion) break
    parts.push(portion.formatted)
    start = portion.end
  }
  // Blanks in place of what is done, so that an error names its place in the whole text.
  const blanks = text.slice(0, start).replace(/[^\n]+/g, (line) => ' '.repeat(line.length))
  return [...parts, format(blanks + text.slice(start))].filter(Boolean).join(BETWEEN_STATEMENTS)
}

/** A semicolon may lie in a literal or a comment; then one further on is tried. */
function formatPortion(text: string, start: number, size: number, format: FormatSql) {
  let end = start + size
  for (let tries = 0; tries < MOST_TRIES; tries += 1) {
    end = text.indexOf(';', end) + 1
    if (end === 0) break
    const formatted = formatStatements(text.slice(start, end), format)
    if (formatted !== null) return { formatted, end }
  }
  return null
}

function formatStatements(statements: string, format: FormatSql): string | null {
  // The library would read a comment that is cut off as operators.
  if (statements.split('/*').length > statements.split('*/').length) return null
  try {
    const formatted = format(`${statements}\n${NEXT}`)
    const ending = BETWEEN_STATEMENTS + NEXT
    return formatted.endsWith(`;${ending}`) ? formatted.slice(0, -ending.length) : null
  } catch {
    return null
  }
}
