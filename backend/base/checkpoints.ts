import { Worker } from 'node:worker_threads'

const PAUSE_MS = 1000

/**
 * SQLite appends writes to a log and moves them into the database file later. After a large import that takes
 * longer than a request may wait, so another thread does it.
 */
export class Checkpoints {
  readonly #worker: Worker
  #due: NodeJS.Timeout | undefined

  constructor(path: string) {
    const workerData = { path, modules: import.meta.url }
    this.#worker = new Worker(`(${checkpointInThread})()`, { eval: true, workerData })
    this.#worker.unref()
  }

  /** After a write; many in a row are moved together. */
  schedule() {
    this.#due ??= setTimeout(() => {
      this.#due = undefined
      this.#worker.postMessage('checkpoint')
    }, PAUSE_MS).unref()
  }

  async close() {
    clearTimeout(this.#due)
    await this.#worker.terminate()
  }
}

/** Runs from its source text, so it can use nothing that stands outside of it. */
function checkpointInThread() {
  const { parentPort, workerData } = process.getBuiltinModule('node:worker_threads')
  const { createRequire } = process.getBuiltinModule('node:module')
  const { DatabaseSync } =
    process.getBuiltinModule('node:sqlite') ??
    createRequire(workerData.modules)('@photostructure/sqlite')
  const database = new DatabaseSync(workerData.path)
  parentPort?.on('message', () => {
    try {
      // Passive: it never keeps a reader or writer waiting.
      database.exec('PRAGMA wal_checkpoint(PASSIVE)')
    } catch {
      // With a full disk the log stays; the next write tries again.
    }
  })
}
