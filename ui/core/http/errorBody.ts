import { isPlainRecord } from '../isPlainRecord.ts'
import { translate } from '../language/translate.ts'
import { type ApiError, createApiError } from './apiError.ts'

interface ApiErrorBody {
  readonly message: string
  readonly code: string | null
}

export async function readApiError(answer: Response, path: string): Promise<ApiError> {
  const { message, code } = await readApiErrorBody(answer, path)
  return createApiError(message, answer.status, path, code)
}

/** What a failed answer says for itself, or its status when it says nothing readable. */
async function readApiErrorBody(answer: Response, path: string): Promise<ApiErrorBody> {
  const { message = translate('요청 실패 ({0})', { 0: answer.status }), code } =
    await readBody(answer)
  const outdated = answer.status === 404 && looksLikeMissingRoute(message)
  return { message: (outdated && outdatedBackendMessage(path)) || message, code }
}

function looksLikeMissingRoute(message: string): boolean {
  const text = message.trim().toLowerCase()
  return text === 'not found' || /no static resource|no endpoint|no handler found/.test(text)
}

/** Tells the user of an older backend which feature it lacks. */
function outdatedBackendMessage(path: string): string | null {
  if (path.startsWith('/api/received-shared-documents')) {
    return translate('받은 문서 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.')
  }
  if (path.includes('/shared-documents/shares')) {
    return translate(
      '외부 공유 관리 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.',
    )
  }
  if (/^\/api\/workspaces\/\d+\/public-links$/.test(path)) {
    return translate(
      '외부 공개 링크 관리 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.',
    )
  }
  if (/^\/api\/workspaces\/\d+\/public-links\/\d+$/.test(path)) {
    return translate(
      '외부 공개 링크 상세 관리 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.',
    )
  }
  if (/^\/api\/public-links\/[^/]+\/category-preview(?:\?|$)/.test(path)) {
    return translate(
      '외부 공개 링크 카테고리 미리보기 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.',
    )
  }
  if (path.includes('/imports/postman')) {
    return translate(
      'Postman 가져오기 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.',
    )
  }
  return null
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
