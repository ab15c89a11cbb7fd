import { isPlainRecord } from '../isPlainRecord.ts'
import { translate } from '../language/translate.ts'

/** The error of every failed backend call. Its message is ready to be shown. */
export class ApiError extends Error {
  override readonly name = 'ApiError'
  /** The HTTP status, or 502 for an answer that says nothing of the target; 0 when none arrived. */
  readonly status: number
  /** The API path as called, with its query. */
  readonly path: string
  /** The server's own code, when it sent one. */
  readonly code: string | null

  constructor(message: string, status: number, path: string, code: string | null = null) {
    super(translate(message))
    this.status = status
    this.path = path
    this.code = code
  }
}

export function createApiError(
  message: string,
  status: number,
  path: string,
  code: string | null = null,
): ApiError {
  return new ApiError(message, status, path, code)
}

/** The error of a call that got no answer. */
export function toNetworkApiError(path: string, error: unknown): ApiError {
  if (error instanceof ApiError) return error
  return createApiError(
    isApiReadCancelled(error)
      ? translate('요청이 취소되었습니다.')
      : translate('네트워크 요청을 완료하지 못했습니다. 서버 연결을 확인해 주세요.'),
    0,
    path,
  )
}

/** The failure of a read that nobody waits for any more. Screens show nothing for it. */
export function readCancelledError(): Error {
  return namedError('AbortError', translate('조회가 취소되었습니다.'))
}

export function readTimeoutError(): Error {
  return namedError('TimeoutError', translate('조회 시간이 초과되었습니다. 다시 시도해 주세요.'))
}

export function isApiReadCancelled(error: unknown): boolean {
  return isPlainRecord(error) && error.name === 'AbortError'
}

export function isApiReadAccessDenied(error: unknown): boolean {
  return isPlainRecord(error) && (error.status === 401 || error.status === 403)
}

/** What was asked for is no longer the user's to see, or no longer there. */
export function isApiRefusal(error: unknown): boolean {
  return error instanceof ApiError && [401, 403, 404, 410].includes(error.status)
}

/** The backend gave no answer, or none about what was asked for: the same call may do better later. */
export function isPassingFailure(error: unknown): boolean {
  return !(error instanceof ApiError) || error.status === 0 || error.status >= 500
}

function namedError(name: string, message: string): Error {
  return Object.assign(new Error(message), { name })
}
