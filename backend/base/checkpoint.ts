import { Worker } from 'node:worker_threads'

/**
 * SQLite appends writes to a log, and from time to time moves them into the database file. After a large
 * transaction that takes longer than anybody should wait, so another thread does it.
 */
export function checkpointAside(path: string): Promise<void> {
  const workerData = { path, modules: import.meta.url }
  const worker = new Worker(`(${checkpoint})()`, { eval: true, workerData })
  // With a full disk the log stays, and a later write tries again.
  worker.on('error', () => {})
  return new Promise((resolve) => worker.once('exit', () => resolve()))
}

/** Runs from its source text, so it can use nothing that stands outside of it. */
function checkpoint() {
  const { workerData } = process.getBuiltinModule('node:worker_threads')
  const { createRequire } = process.getBuiltinModule('node:module')
  const { DatabaseSync } =
    process.getBuiltinModule('node:sqlite') ??
    createRequire(workerData.modules)('@photostructure/sqlite')
  const database = new DatabaseSync(workerData.path)
  // Passive: it never keeps a reader or writer waiting.
  database.exec('PRAGMA wal_checkpoint(PASSIVE)')
  database.close()
}
