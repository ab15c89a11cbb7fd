import { createRequire } from 'node:module'
import { setImmediate as nextRound } from 'node:timers/promises'
import type { DatabaseSyncInstance, StatementSyncInstance } from '@photostructure/sqlite'

type Value = string | number | boolean | null | Uint8Array

/** SQL as a template literal: every `${value}` becomes a bound parameter, never a part of the text. */
export interface Reader {
  all<Row>(sql: TemplateStringsArray, ...values: Value[]): Row[]
  one<Row>(sql: TemplateStringsArray, ...values: Value[]): Row | undefined
  /** For a row that must be there, such as that of an aggregate. */
  only<Row>(sql: TemplateStringsArray, ...values: Value[]): Row
  /** The number in the first column of the only row. */
  count(sql: TemplateStringsArray, ...values: Value[]): number
}

export interface Writer extends Reader {
  /** Answers how many rows changed. */
  run(sql: TemplateStringsArray, ...values: Value[]): number
  /** Answers the id of the new row. */
  insert(sql: TemplateStringsArray, ...values: Value[]): number
}

export interface Usage {
  queries: number
  milliseconds: number
}

/** Runs work when nobody else writes, and keeps everybody else from writing until it is done. */
type TakeTurn = <Result>(work: () => Result | Promise<Result>) => Promise<Result>

/** All is written, and undone if this fails. It may take its time, since nobody else writes. */
type BeforeStored<Result> = (result: Result) => Promise<void>

/**
 * One connection writes, one transaction at a time; another reads what is committed, so reads never
 * wait for a write. A database in memory has a single connection for both.
 */
export class Database {
  readonly takeTurn: TakeTurn
  readonly #reader: Connection
  readonly #writer: Connection

  /** Whoever opens a file that is open elsewhere in this program takes turns with the others. */
  constructor(path: string, takeTurn = oneAfterTheOther()) {
    this.takeTurn = takeTurn
    this.#writer = new Connection(path)
    if (path === ':memory:') this.#reader = this.#writer
    else {
      this.#reader = new Connection(path)
      this.#reader.execute('PRAGMA query_only = ON')
    }
  }

  /** What is stored now. */
  get reader(): Reader {
    return this.#reader
  }

  /**
   * Another number whenever a transaction with `beforeStored` is stored. `data_version` also changes when one is
   * begun and undone.
   */
  get lastAnnounced(): number {
    return this.#reader.count`PRAGMA application_id`
  }

  /** All that `work` reads is of one moment. */
  read<Result>(work: (reader: Reader) => Result, usage?: Usage): Result {
    const reader = this.#reader
    const addUsage = reader.meter(usage)
    reader.execute('BEGIN')
    try {
      return work(reader)
    } finally {
      reader.execute('COMMIT')
      addUsage()
    }
  }

  /** Runs `work` in a transaction that is kept when it returns and undone when it throws. */
  write<Result>(
    work: (writer: Writer) => Result,
    usage?: Usage,
    beforeStored?: BeforeStored<Result>,
  ): Promise<Result> {
    return this.takeTurn(() => this.#transact(work, usage, beforeStored))
  }

  /** One transaction of the schema, before the first request: nobody else writes yet. */
  changeSchema(work: (writer: Writer) => void) {
    this.#writer.execute('BEGIN IMMEDIATE')
    try {
      work(this.#writer)
      this.#writer.execute('COMMIT')
    } catch (error) {
      this.#writer.rollBack()
      throw error
    }
  }

  /** For the schema, before the first request. */
  execute(sql: string) {
    this.#writer.execute(sql)
  }

  /** Until this is done, all that is new may lie in the log beside the file, which a copy of the file lacks. */
  writeLogBack(): Promise<void> {
    return this.takeTurn(() => this.#writer.execute('PRAGMA wal_checkpoint(TRUNCATE)'))
  }

  close(): Promise<void> {
    return this.takeTurn(() => {
      for (const connection of new Set([this.#reader, this.#writer])) connection.close()
    })
  }

  async #transact<Result>(
    work: (writer: Writer) => Result,
    usage: Usage | undefined,
    beforeStored: BeforeStored<Result> | undefined,
  ): Promise<Result> {
    const writer = this.#writer
    const addUsage = writer.meter(usage)
    writer.execute('BEGIN IMMEDIATE')
    try {
      const result = work(writer)
      if (result instanceof Promise) {
        throw new Error('A transaction must not wait: do slow work before or after it.')
      }
      if (beforeStored) {
        const last = writer.count`PRAGMA application_id`
        writer.execute(`PRAGMA application_id = ${last + 1}`)
        await beforeStored(result)
      }
      writer.execute('COMMIT')
      return result
    } catch (error) {
      writer.rollBack()
      throw error
    } finally {
      addUsage()
    }
  }
}

/** Kept, since a connection that is collected lets go of its file. */
const heldLocks: DatabaseSyncInstance[] = []
const SQLITE_BUSY = 5

/** Holds a file until this process ends, in whatever way. False when another one holds it. */
export function holdLock(path: string): boolean {
  const lock = new DatabaseSync(path)
  try {
    // Without a short wait, two that start at once could both give up.
    lock.exec('PRAGMA busy_timeout = 500; PRAGMA journal_mode = MEMORY; BEGIN EXCLUSIVE')
  } catch (error) {
    lock.close()
    if (error instanceof Error && 'errcode' in error && error.errcode === SQLITE_BUSY) return false
    throw error
  }
  heldLocks.push(lock)
  return true
}

/** Writes that piled up behind a long one let this process do other things in between. */
function oneAfterTheOther(): TakeTurn {
  let last: Promise<unknown> = Promise.resolve()
  return (work) => {
    const result = last.then(work)
    last = result.catch(() => undefined).then(() => nextRound())
    return result
  }
}

/** Texts of a list, for `IN (SELECT value FROM json_each(${list(ids)}))`. */
export function list(values: readonly (string | number)[]): string {
  return JSON.stringify(values)
}

class Connection implements Writer {
  #queries = 0
  #milliseconds = 0
  readonly #database: DatabaseSyncInstance
  readonly #statements = new Map<TemplateStringsArray, Statement>()

  constructor(path: string) {
    this.#database = new DatabaseSync(path)
    // FULL: an answered write survives a power cut, not only the end of the process.
    this.execute(`
      PRAGMA busy_timeout = 5000;
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = FULL;
      PRAGMA foreign_keys = ON;
      PRAGMA temp_store = MEMORY;
      PRAGMA cache_size = -${CACHED_KIB};
      PRAGMA mmap_size = ${MAPPED_BYTES};
    `)
  }

  all<Row>(sql: TemplateStringsArray, ...values: Value[]) {
    return this.#measure(sql, values, ({ prepared, toRow }, bound) =>
      prepared.all(...bound).map((row) => toRow(row) as Row),
    )
  }

  one<Row>(sql: TemplateStringsArray, ...values: Value[]) {
    return this.#measure(sql, values, ({ prepared, toRow }, bound) => {
      const row = prepared.get(...bound)
      return row === undefined ? undefined : (toRow(row) as Row)
    })
  }

  only<Row>(sql: TemplateStringsArray, ...values: Value[]) {
    const row = this.one<Row>(sql, ...values)
    if (!row) throw new Error(`No row: ${sql.join('?').trim()}`)
    return row
  }

  count(sql: TemplateStringsArray, ...values: Value[]) {
    const row = this.one<Record<string, number>>(sql, ...values)
    return row ? (Object.values(row)[0] ?? 0) : 0
  }

  run(sql: TemplateStringsArray, ...values: Value[]) {
    return Number(
      this.#measure(sql, values, ({ prepared }, bound) => prepared.run(...bound)).changes,
    )
  }

  insert(sql: TemplateStringsArray, ...values: Value[]) {
    const done = this.#measure(sql, values, ({ prepared }, bound) => prepared.run(...bound))
    return Number(done.lastInsertRowid)
  }

  execute(sql: string) {
    this.#database.exec(sql)
  }

  /** Answers the function that adds what was used since then. */
  meter(usage: Usage | undefined): () => void {
    const [queries, milliseconds] = [this.#queries, this.#milliseconds]
    return () => {
      if (!usage) return
      usage.queries += this.#queries - queries
      usage.milliseconds += this.#milliseconds - milliseconds
    }
  }

  rollBack() {
    // A full disk may have ended the transaction already.
    if (this.#database.isTransaction) this.execute('ROLLBACK')
  }

  close() {
    this.#database.close()
  }

  #measure<Result>(
    sql: TemplateStringsArray,
    values: readonly Value[],
    use: (statement: Statement, bound: Exclude<Value, boolean>[]) => Result,
  ) {
    const begin = performance.now()
    const bound = values.map(toBound)
    try {
      return use(this.#prepared(sql), bound)
    } finally {
      this.#queries += 1
      this.#milliseconds += performance.now() - begin
    }
  }

  #prepared(sql: TemplateStringsArray) {
    const known = this.#statements.get(sql)
    if (known) return known
    const statement = withFastRows(this.#database.prepare(sql.join('?')))
    this.#statements.set(sql, statement)
    return statement
  }
}

function toBound(value: Value): Exclude<Value, boolean> {
  if (typeof value === 'boolean') return Number(value)
  // SQLite ends a text at a NUL character, so one address could pass for another.
  return typeof value === 'string' ? value.replaceAll('\0', '') : value
}

/** Reads of a mapped file need no system call, which is most of the time that a small one takes. */
const MAPPED_BYTES = 2 ** 30

/** Holds what one portion of a long write changes, which would else be written out several times. */
const CACHED_KIB = 6000

interface Statement {
  readonly prepared: StatementSyncInstance
  readonly toRow: (row: unknown) => unknown
}

/** Lists take half the time when the database answers bare values and the records are made here. */
function withFastRows(prepared: StatementSyncInstance): Statement {
  // Node.js 22 has this from 22.16 on.
  if (!('setReturnArrays' in prepared)) return { prepared, toRow: (row) => row }
  prepared.setReturnArrays(true)
  const names = prepared.columns().map(({ name }) => name)
  return {
    prepared,
    toRow: (values) => {
      const row: Record<string, unknown> = {}
      for (const [index, name] of names.entries()) row[name] = (values as unknown[])[index]
      return row
    },
  }
}

// Node.js brings SQLite from version 22 on; before, a package offers the same interface.
const { DatabaseSync } = (process.getBuiltinModule('node:sqlite') ??
  createRequire(import.meta.url)('@photostructure/sqlite')) as {
  DatabaseSync: new (path: string) => DatabaseSyncInstance
}
