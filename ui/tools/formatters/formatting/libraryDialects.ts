import { type DialectOptions, mysql, postgresql, sql, sqlite, transactsql } from 'sql-formatter'
import type { SqlDialect } from './sqlDialects.ts'

/** MySQL takes these for its functions only if their bracket follows at once. */
const CLOSE_CALLS = `ADDDATE BIT_AND BIT_OR BIT_XOR CURDATE CURTIME DATE_ADD DATE_SUB EXTRACT
  GROUP_CONCAT MID NOW POSITION SESSION_USER STD STDDEV STDDEV_POP STDDEV_SAMP SUBDATE SUBSTR SYSDATE
  SYSTEM_USER VARIANCE VAR_POP VAR_SAMP`.split(/\s+/)

/** Keywords of the standard alone. In MySQL a table is found only by its name in the same letters. */
const TABLE_NAMES = `ELEMENT IDENTITY LANGUAGE MEMBER METHOD MODULE PARAMETER RESULT SCOPE SEARCH
  TRANSLATION USER VALUE`.split(/\s+/)

/** Most statements for MySQL could be of another dialect, too, and must still run there. */
export const LIBRARY_DIALECTS: Readonly<Record<SqlDialect, DialectOptions>> = {
  tsql: adapt(transactsql),
  postgresql: adapt(postgresql),
  mysql,
  sqlite: adapt(sqlite),
  sql: adapt(sql, TABLE_NAMES),
}

function adapt(
  { tokenizerOptions, ...dialect }: DialectOptions,
  names: readonly string[] = [],
): DialectOptions {
  const { reservedFunctionNames, reservedKeywords } = tokenizerOptions
  return {
    ...dialect,
    tokenizerOptions: {
      ...tokenizerOptions,
      reservedFunctionNames: [...reservedFunctionNames, ...CLOSE_CALLS],
      reservedKeywords: reservedKeywords.filter((word) => !names.includes(word)),
    },
  }
}
