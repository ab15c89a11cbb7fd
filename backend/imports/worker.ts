import { parentPort, workerData } from 'node:worker_threads'
import { Failure } from '../base/errors.ts'
import { prepareImport } from './prepare.ts'
import type { WorkerAnswer } from './threads.ts'

function answer(): WorkerAnswer {
  try {
    return { prepared: prepareImport(workerData) }
  } catch (error) {
    // Only plain data crosses to the main thread.
    if (!(error instanceof Failure)) throw error
    const { status, code, message } = error
    return { refusal: { status, code, message } }
  }
}

parentPort?.postMessage(answer())
