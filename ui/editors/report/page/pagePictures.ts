import { type ReportFailure, reportError } from '../failures.ts'
import type { ReportPage } from './drawing.ts'
import type { PageFormat } from './pageFormat.ts'

export interface PictureOrder {
  readonly pages: readonly ReportPage[]
  readonly format: PageFormat
  readonly logo: ImageBitmap | null
}

export type PictureAnswer = readonly Blob[] | ReportFailure

/** Encoding is nearly all of the time. Each worker holds a surface of its own, so they stay few. */
const WORKER_COUNT = 2

/** One JPEG for each page, made by workers that live no longer than this call. */
export async function pagePictures(order: PictureOrder, signal?: AbortSignal): Promise<Blob[]> {
  const workers = Array.from({ length: WORKER_COUNT }, startWorker)
  const share = Math.ceil(order.pages.length / workers.length)
  const finished = new AbortController()
  try {
    return await new Promise((resolve, reject) => {
      signal?.addEventListener('abort', () => reject(signal.reason), { signal: finished.signal })
      const parts = workers.map((worker, index) =>
        ask(worker, { ...order, pages: order.pages.slice(index * share, (index + 1) * share) }),
      )
      Promise.all(parts).then((pictures) => resolve(pictures.flat()), reject)
    })
  } finally {
    finished.abort()
    for (const worker of workers) worker.terminate()
  }
}

function startWorker(): Worker {
  return new Worker(new URL('./pagePictures.worker.ts', import.meta.url), { type: 'module' })
}

function ask(worker: Worker, order: PictureOrder): Promise<readonly Blob[]> {
  return new Promise((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<PictureAnswer>) =>
      typeof data === 'string' ? reject(reportError(data)) : resolve(data)
    worker.onmessageerror = () => reject(reportError('noImageData'))
    worker.onerror = () => reject(reportError('noContext'))
    worker.postMessage(order)
  })
}
