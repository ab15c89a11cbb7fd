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

/**
 * The encoder leaves its buffers behind, and they weigh too little with the collector to call it.
 * The end of a worker frees them, so a long report needs only its pictures more than a short one.
 */
const MOST_PAGES_OF_A_WORKER = 25

/** One JPEG for each page, made by workers that live no longer than this call. */
export async function pagePictures(order: PictureOrder, signal?: AbortSignal): Promise<Blob[]> {
  const finished = new AbortController()
  const stop = AbortSignal.any(signal ? [signal, finished.signal] : [finished.signal])
  const pictures: (readonly Blob[])[] = []
  // All who paint take from this one iterator.
  const waiting = evenShares(order.pages).entries()
  const paintOn = async () => {
    for (const [index, pages] of waiting) {
      pictures[index] = await askNewWorker({ ...order, pages }, stop)
    }
  }
  try {
    await Promise.all(Array.from({ length: WORKER_COUNT }, paintOn))
    return pictures.flat()
  } finally {
    finished.abort()
  }
}

function evenShares(pages: readonly ReportPage[]): (readonly ReportPage[])[] {
  const count = WORKER_COUNT * Math.ceil(pages.length / (WORKER_COUNT * MOST_PAGES_OF_A_WORKER))
  const startOf = (share: number) => Math.ceil((share * pages.length) / count)
  return Array.from({ length: count }, (_, share) =>
    pages.slice(startOf(share), startOf(share + 1)),
  )
}

async function askNewWorker(order: PictureOrder, signal: AbortSignal): Promise<readonly Blob[]> {
  signal.throwIfAborted()
  const worker = new Worker(new URL('./pagePictures.worker.ts', import.meta.url), {
    type: 'module',
  })
  const answered = new AbortController()
  try {
    return await new Promise((resolve, reject) => {
      signal.addEventListener('abort', () => reject(signal.reason), { signal: answered.signal })
      worker.onmessage = ({ data }: MessageEvent<PictureAnswer>) =>
        typeof data === 'string' ? reject(reportError(data)) : resolve(data)
      worker.onmessageerror = () => reject(reportError('noImageData'))
      worker.onerror = () => reject(reportError('noContext'))
      worker.postMessage(order)
    })
  } finally {
    answered.abort()
    worker.terminate()
  }
}
