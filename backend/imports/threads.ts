import { Worker } from 'node:worker_threads'
import { Failure, failure } from '../base/errors.ts'
import type { ImportSource, PreparedImport } from './prepare.ts'

export type WorkerAnswer =
  | { readonly prepared: PreparedImport }
  | { readonly refusal: Pick<Failure, 'status' | 'code' | 'message'> }

const LIMITS = { atOnce: 3, milliseconds: 60_000, megabytes: 1024 }

/** Prepares each import in a thread of its own, so that nobody waits for somebody else's file. */
export function prepareInThreads(workerFile: URL, limits = LIMITS) {
  let running = 0
  const waiting: (() => void)[] = []
  return async (source: ImportSource): Promise<PreparedImport> => {
    if (running >= limits.atOnce) await new Promise<void>((resolve) => waiting.push(resolve))
    running += 1
    try {
      const answer = await run(workerFile, source, limits)
      if ('prepared' in answer) return answer.prepared
      const { status, code, message } = answer.refusal
      throw new Failure(status, code, message)
    } finally {
      running -= 1
      waiting.shift()?.()
    }
  }
}

async function run(
  workerFile: URL,
  source: ImportSource,
  limits: typeof LIMITS,
): Promise<WorkerAnswer> {
  const worker = new Worker(workerFile, {
    workerData: source,
    resourceLimits: { maxOldGenerationSizeMb: limits.megabytes },
  })
  const timer = setTimeout(() => worker.terminate(), limits.milliseconds)
  return new Promise<WorkerAnswer>((resolve, reject) => {
    worker.once('message', resolve)
    worker.once('error', (error: NodeJS.ErrnoException) =>
      reject(error.code === 'ERR_WORKER_OUT_OF_MEMORY' ? failure('TOO_LARGE') : error),
    )
    // Without an answer before, it was ended for taking too long.
    worker.once('exit', () => reject(failure('TOO_LARGE')))
  }).finally(() => clearTimeout(timer))
}
