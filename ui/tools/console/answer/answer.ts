import type { EndpointTestResult } from '../../../../contract/api/endpointTest.ts'
import { formatByteCount } from '../../../model/json/textFigures.ts'
import { createPrefixedId } from '../requests/records.ts'
import { type AnswerBody, type BodyReading, readAnswerBody } from './answerBody.ts'

/** A result, with all that is worked out once for showing it. */
export interface Answer extends EndpointTestResult, BodyReading {
  readonly id: string
}

export type StatusTone = 'neutral' | 'success' | 'warning' | 'danger'

/** A shorter body is read sooner than a worker starts. */
const LONG_BODY = 200_000

export async function prepareAnswer(result: EndpointTestResult): Promise<Answer> {
  const contentType = result.headers.find(({ key }) => key.toLowerCase() === 'content-type')
  const body = { body: result.body, contentType: contentType?.value ?? '' }
  const fromWorker = result.body.length > LONG_BODY && (await readInWorker(body).catch(() => null))
  return { ...result, ...(fromWorker || readAnswerBody(body)), id: createPrefixedId('answer') }
}

export function statusTone(status: number | null): StatusTone {
  if (status === null) return 'neutral'
  if (status >= 400) return 'danger'
  return status >= 200 && status < 300 ? 'success' : 'warning'
}

/** Its digits are not grouped, like those of the duration beside it. */
export function formatTextByteSize(bytes: number): string {
  return bytes < 1024 ? `${bytes} B` : formatByteCount(bytes)
}

async function readInWorker(body: AnswerBody): Promise<BodyReading> {
  const worker = new Worker(new URL('./answerBody.worker.ts', import.meta.url), { type: 'module' })
  return await new Promise<BodyReading>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data)
    worker.onerror = reject
    // The copy takes a while, and the page has just stood still for taking the body in.
    setTimeout(() => worker.postMessage(body))
  }).finally(() => worker.terminate())
}
