import { expect, it } from 'vitest'
import { formatJsonText, formatSqlText, readSqlError } from './format.ts'
import type { SqlFormatOptions } from './orders.ts'
import { guessSqlDialect, type SqlDialectChoice } from './sqlDialects.ts'

const AUTO: SqlFormatOptions = { kind: 'sql', dialect: 'auto', keywordCase: 'upper', tabWidth: 2 }

it.each([
  ['select * from t WITH ( nolock )', 'tsql'],
  ['select a::text, isnull (b, 0)', 'tsql'],
  ['select a::int[], b[1]', 'tsql'],
  ['select a::int[]', 'postgresql'],
  ["select `a`, now() - interval '1 day'", 'postgresql'],
  ['select 1 limit 5 , 10', 'mysql'],
  ['pragma table_info(t)', 'sqlite'],
  ['select my_convert(a), unreturning from t limit 5', 'sql'],
  ['] [[[', 'sql'],
])('takes %j for %s', (text, dialect) => {
  expect(guessSqlDialect(text)).toBe(dialect)
})

it('formats with the options, and counts statements and joins', () => {
  const result = formatSqlText('SELECT a FROM t JOIN u ON x AND y;;select 1', {
    ...AUTO,
    keywordCase: 'lower',
    tabWidth: 4,
  })
  expect(result.formatted?.text).toBe(
    'select\n    a\nfrom\n    t\n    join u on x\n    and y;\n\n;\n\nselect\n    1',
  )
  expect(result).toMatchObject({ language: 'sql', statementCount: 2, joinCount: 1, error: null })
})

it('goes on to the next dialect after a wrong guess, but never leaves a chosen one', () => {
  const text = "select `a` from t where b = '[x]'"
  expect(formatSqlText(text, AUTO)).toMatchObject({ language: 'mysql', error: null })
  expect(formatSqlText(text, { ...AUTO, dialect: 'tsql' })).toMatchObject({
    language: 'tsql',
    formatted: null,
    error: { line: 1, column: 8 },
  })
})

it.each([
  ["select d->>'$.a', :b||'  '", "SELECT\n  d ->> '$.a',\n  :b || '  '"],
  ['set `a`=#{a}, b=?, c=$' + '{c}', 'SET\n  `a` = #{a},\n  b = ?,\n  c = $' + '{c}'],
  ['where a=:1 and b~=c', 'WHERE\n  a = :1\n  AND b ~= c'],
  ['select a, #주문  번호\nb', 'SELECT\n  a, #주문  번호\n  b'],
  ['select a # b  c', 'SELECT\n  a # b  c'],
  ['from #a, #b where #a.c<@d', 'FROM\n  #a,\n  #b\nWHERE\n  #a.c < @d'],
  ['select serial# from v$a', 'SELECT\n  serial#\nFROM\n  v$a'],
  ['select |/a<%b', 'SELECT\n  |/ a <% b'],
  ['select now() from member', 'SELECT\n  now()\nFROM\n  member'],
  ['select 1 /* a /* b */ c */', 'SELECT\n  1 /* a /* b */ c */'],
  ['select 1\ngo\nexec a\ngo', 'SELECT\n  1\nGO\nEXEC a\nGO'],
  [
    "select $a$ b  'c $a$,\n/* d\n   e */ e'\\'  '",
    "SELECT\n  $a$ b  'c $a$,\n  /* d\n  e */\n  e'\\'  '",
  ],
])('finds a dialect for %j that takes nothing apart', (text, formatted) => {
  expect(formatSqlText(text, AUTO).formatted?.text).toBe(formatted)
})

it('formats a text of mostly blanks, which must not take minutes', () => {
  const text = `select 1${' '.repeat(100_000)}, 2`
  expect(formatSqlText(text, AUTO).formatted?.text).toBe('SELECT\n  1,\n  2')
})

it.each<[string, SqlDialectChoice]>([
  ["select d->>'$.a'", 'sql'],
  ['select a where b = @c', 'postgresql'],
  ['select a, # b\nc from t', 'postgresql'],
  ['select a, #b\nc from t', 'tsql'],
  ['select [a-b] from t', 'postgresql'],
  ['select 1\ngo\nselect 2', 'sql'],
  ['select a <% b', 'tsql'],
  ["select 'a'\n'b'", 'auto'],
  ['select a from t where b = %s', 'auto'],
  ['select a from t where <if test="b">c = 1</if>', 'auto'],
])('refuses %j in the dialect %s, which would take it apart', (text, dialect) => {
  expect(formatSqlText(text, { ...AUTO, dialect })).toMatchObject({
    formatted: null,
    error: { message: 'SQL 문법이나 DB 종류를 확인해 주세요.' },
  })
})

it('tells of a missing bracket in one line, in the guessed dialect', () => {
  const { error, language } = formatSqlText('select a::text\nfrom (t', AUTO)
  expect(language).toBe('postgresql')
  expect(error?.message).toMatch(/^Parse error.{0,289}$/)
})

it.each([
  ['Bad at LINE 3, col 7\nmore', { message: 'Bad at LINE 3, col 7', line: 3, column: 7 }],
  ['Bad', { message: 'Bad', line: null, column: null }],
  [`${'x'.repeat(400)} line 2 column 5`, { message: `${'x'.repeat(299)}…`, line: 2, column: 5 }],
])('reads error %#', (message, error) => {
  expect(readSqlError(message)).toEqual(error)
})

it('refuses a statement that would exhaust the memory of the page', () => {
  const { formatted, error } = formatSqlText(`select ${'1,'.repeat(500_000)}1`, AUTO)
  expect([formatted, error?.message]).toEqual([null, expect.stringContaining('너무 길어')])
})

it('finds neither a result nor an error in blanks', () => {
  const nothing = { size: { bytes: 2, lines: 2 }, formatted: null, error: null }
  expect(formatSqlText(' \n', AUTO)).toMatchObject(nothing)
  expect(formatJsonText(' \n', { kind: 'json', allowJsonLike: true })).toMatchObject(nothing)
})

it('makes escaped Korean readable', () => {
  const { formatted } = formatJsonText('["\\ud55c"]', { kind: 'json', allowJsonLike: false })
  expect(formatted?.text).toBe('[\n  "한"\n]')
})

it('converts JSON-like text only where that is allowed, and keeps every digit', () => {
  const text = "{swagger: '2.0', ids: [9007199254740993,], a: '한'}"
  expect(formatJsonText(text, { kind: 'json', allowJsonLike: false })).toMatchObject({
    formatted: null,
    error: { line: 1, column: 2 },
  })
  const result = formatJsonText(text, { kind: 'json', allowJsonLike: true })
  expect(result.formatted?.text).toContain('\n    9007199254740993\n')
  expect(result).toMatchObject({
    isJsonLike: true,
    compactBytes: 52,
    spec: { label: 'Swagger 2.0' },
    counts: { keyCount: 3, maxDepth: 3 },
  })
})
