import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { ReadingSource } from './readingSource.ts'

/** The desktop host refuses too many open reads, and the page's own must still get through. */
const READS_AT_A_TIME = 6

/** The details in the order of the ids. The first failure, or the signal, stops all reading. */
export async function readDetails(
  source: Pick<ReadingSource, 'readDocument'>,
  ids: readonly Id[],
  signal: AbortSignal,
): Promise<readonly PublishedDocumentDetail[]> {
  const failure = new AbortController()
  const stop = AbortSignal.any([signal, failure.signal])
  const details: PublishedDocumentDetail[] = []
  // All readers take from this one iterator.
  const waiting = ids.entries()
  const readOn = async () => {
    for (const [index, id] of waiting) {
      stop.throwIfAborted()
      details[index] = await source.readDocument(id, stop)
    }
  }
  try {
    await Promise.all(Array.from({ length: READS_AT_A_TIME }, readOn))
    return details
  } catch (cause) {
    failure.abort()
    throw cause
  }
}
