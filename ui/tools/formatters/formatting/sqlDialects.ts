export type SqlDialect = 'tsql' | 'postgresql' | 'mysql' | 'sqlite' | 'sql'
export type SqlDialectChoice = SqlDialect | 'auto'

export const DEFAULT_SQL_DIALECT: SqlDialect = 'sql'

export const SQL_DIALECT_FALLBACK_ORDER: readonly SqlDialect[] = [
  'tsql',
  'postgresql',
  'mysql',
  'sqlite',
  'sql',
]

const LABELS: Readonly<Record<SqlDialect, string>> = {
  tsql: 'SQL Server',
  postgresql: 'PostgreSQL',
  mysql: 'MySQL',
  sqlite: 'SQLite',
  sql: 'Standard SQL',
}

export function sqlDialectLabel(dialect: SqlDialect): string {
  return LABELS[dialect]
}

/** The dialects to try, in order. A chosen one is never replaced by another. */
export function sqlDialectCandidates(
  choice: SqlDialectChoice,
  text: string,
): readonly [SqlDialect, ...SqlDialect[]] {
  if (choice !== 'auto') return [choice]
  const guess = guessSqlDialect(text)
  return [guess, ...SQL_DIALECT_FALLBACK_ORDER.filter((dialect) => dialect !== guess)]
}

const TSQL = /\bwith\s*\(\s*nolock\s*\)|\b(?:isnull|dateadd|convert)\s*\(/i
const POSTGRESQL = /::\s*[a-z_]|\b(?:ilike|returning)\b|\binterval\s+'[^']+'/i
const MYSQL = /`[^`]+`|\blimit\s+\d+\s*,\s*\d+\b|\bifnull\s*\(/i
const SQLITE = /\b(?:sqlite_master|pragma)\b/i

/** Comments and literals count, too: a wrong guess costs only one more run. */
export function guessSqlDialect(text: string): SqlDialect {
  if (TSQL.test(text) || hasBracketedName(text)) return 'tsql'
  if (POSTGRESQL.test(text)) return 'postgresql'
  if (MYSQL.test(text)) return 'mysql'
  return SQLITE.test(text) ? 'sqlite' : DEFAULT_SQL_DIALECT
}

/** A pattern would start again at every bracket that is never closed. */
function hasBracketedName(text: string): boolean {
  let start = text.indexOf('[')
  while (start >= 0 && text[start + 1] === ']') start = text.indexOf('[', start + 2)
  return start >= 0 && text.includes(']', start)
}
