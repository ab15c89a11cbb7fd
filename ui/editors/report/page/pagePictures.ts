import { type ReportFailure, reportError } from '../failures.ts'
import type { ReportPage } from './drawing.ts'
import type { PageFormat } from './pageFormat.ts'

export interface PictureOrder {
  readonly pages: readonly ReportPage[]
  readonly format: PageFormat
  readonly logo: ImageBitmap | null
}

export type PictureAnswer = readonly Blob[] | ReportFailure

/** One JPEG for each page, made by a worker that lives no longer than this call. */
export async function pagePictures(
  order: PictureOrder,
  signal?: AbortSignal,
): Promise<readonly Blob[]> {
  const worker = new Worker(new URL('./pagePictures.worker.ts', import.meta.url), {
    type: 'module',
  })
  const finished = new AbortController()
  try {
    return await new Promise((resolve, reject) => {
      signal?.addEventListener('abort', () => reject(signal.reason), { signal: finished.signal })
      worker.onmessage = ({ data }: MessageEvent<PictureAnswer>) =>
        typeof data === 'string' ? reject(reportError(data)) : resolve(data)
      worker.onmessageerror = () => reject(reportError('noImageData'))
      worker.onerror = () => reject(reportError('noContext'))
      worker.postMessage(order)
    })
  } finally {
    finished.abort()
    worker.terminate()
  }
}
