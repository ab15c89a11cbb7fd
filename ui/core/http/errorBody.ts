import type { CallName } from '../../../contract/calls.ts'
import { isPlainRecord } from '../isPlainRecord.ts'
import { translate } from '../language/translate.ts'
import type { ApiCall } from './apiCall.ts'
import { type ApiError, createApiError } from './apiError.ts'

/** The sentences that tell the user of an older backend which feature it lacks. */
export type MissingFeatures = Readonly<Partial<Record<CallName, string>>>

/**
 * They tell of a loss only in the backend's own words, which have a code. A proxy answers so, too, while the backend is
 * updated, and a backend that does not know the call says nothing about its target.
 */
const LOSSES = [403, 404, 410]
const BAD_GATEWAY = 502

/** What a failed answer says for itself, or its status when it says nothing readable. */
export async function readApiError(
  answer: Response,
  { name, path }: ApiCall,
  features: MissingFeatures,
): Promise<ApiError> {
  const { status } = answer
  const { message = translate('요청 실패 ({0})', { 0: status }), code } = await readBody(answer)
  const isUnknownCall = looksLikeMissingRoute(message)
  const missing = status === 404 && isUnknownCall && features[name]
  const isForeign = LOSSES.includes(status) && (code === null || isUnknownCall)
  return createApiError(missing || message, isForeign ? BAD_GATEWAY : status, path, code)
}

function looksLikeMissingRoute(message: string): boolean {
  const text = message.trim().toLowerCase()
  return text === 'not found' || /no static resource|no endpoint|no handler found/.test(text)
}

interface SentBody {
  /** Missing when the body says nothing. */
  readonly message?: string
  readonly code: string | null
}

async function readBody(answer: Response): Promise<SentBody> {
  // The status is known already: a body that breaks off must not hide it.
  const text = await answer.text().catch(() => '')
  const type = answer.headers.get('Content-Type')?.toLowerCase() ?? ''
  if (type.includes('application/json') || type.includes('+json')) return readJsonBody(text)
  // A proxy's error page is no message.
  return { message: (!type.includes('text/html') && text.trim()) || undefined, code: null }
}

function readJsonBody(text: string): SentBody {
  const body = parseRecord(text)
  const message = [body.message, body.detail, body.error, body.title].find(isText)
  return { message, code: isText(body.code) ? body.code : null }
}

function parseRecord(text: string): Readonly<Record<string, unknown>> {
  try {
    const value: unknown = JSON.parse(text)
    return isPlainRecord(value) ? value : {}
  } catch {
    return {}
  }
}

function isText(value: unknown): value is string {
  return typeof value === 'string'
}
