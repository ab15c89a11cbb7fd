import { parentPort, workerData } from 'node:worker_threads'
import { Failure } from '../base/errors.ts'
import { prepareImport } from './prepare.ts'
import type { WorkerAnswer } from './threads.ts'

async function answer(): Promise<WorkerAnswer> {
  try {
    return { prepared: await prepareImport(workerData) }
  } catch (error) {
    // Only plain data crosses to the main thread.
    if (!(error instanceof Failure)) throw error
    const { status, code, message } = error
    return { refusal: { status, code, message } }
  }
}

const result = await answer()
// Contents move across instead of being copied.
const contents =
  'prepared' in result ? result.prepared.operations.map(({ packed }) => packed.buffer) : []
parentPort?.postMessage(result, contents as ArrayBuffer[])
