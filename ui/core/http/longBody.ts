/** A shorter text is written sooner than a worker starts. */
const LONG_TEXT = 1_000_000

/**
 * The record as JSON. With a file of many megabytes in it, writing and encoding it would stop the page for seconds,
 * so a worker does both.
 */
export async function bodyWithFile(record: {
  readonly content: string | null
}): Promise<string | Blob> {
  const isLong = (record.content?.length ?? 0) > LONG_TEXT
  return (isLong && (await writeInWorker(record).catch(() => null))) || JSON.stringify(record)
}

async function writeInWorker(record: object): Promise<Blob> {
  const worker = new Worker(new URL('./longBody.worker.ts', import.meta.url), { type: 'module' })
  return await new Promise<Blob>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data)
    worker.onerror = reject
    worker.postMessage(record)
  }).finally(() => worker.terminate())
}
