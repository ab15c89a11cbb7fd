import { DESKTOP_AUTH_CALLBACK_PATH } from '../../../contract/routes/paths.ts'
import { desktopBridge } from '../desktop.ts'
import { isPlainRecord } from '../isPlainRecord.ts'
import { randomId } from '../randomId.ts'
import { readStoredJson, writeStoredJson, writeStoredText } from '../storage.ts'

/**
 * A social sign-in of the desktop application happens in the default browser. The browser gives its
 * result back under the request id that the desktop window made before it sent the user away. The
 * request outlives the window: the result may start an application that was closed meanwhile.
 */
interface DesktopSocialAuthRequest {
  readonly requestId: string
  readonly startedAt: number
}

const DESKTOP_SOCIAL_AUTH_REQUEST_STORAGE_KEY = 'quorvane.desktopSocialAuthRequest'
const VALID_FOR_MS = 10 * 60_000

const TOKEN_PARAMETER = 'desktopSocialAuthToken'
const REQUEST_ID_PARAMETER = 'desktopAuthRequestId'
const PROTOCOL_ADDRESS = 'quorvane://desktop-auth/callback'

/** Begins a new request; the address is where the browser must arrive at the end. */
export function createDesktopSocialAuthCallbackUrl(): string {
  const request: DesktopSocialAuthRequest = {
    requestId: randomId(),
    startedAt: Date.now(),
  }
  writeStoredJson(DESKTOP_SOCIAL_AUTH_REQUEST_STORAGE_KEY, request)
  const base = desktopBridge()?.appBaseUrl || window.location.origin
  const url = new URL(DESKTOP_AUTH_CALLBACK_PATH, base)
  url.searchParams.set(REQUEST_ID_PARAMETER, request.requestId)
  return url.href
}

/** The id of the request that waits for its result, or an empty text. */
export function readDesktopSocialAuthRequestId(): string {
  const request = readStoredJson(DESKTOP_SOCIAL_AUTH_REQUEST_STORAGE_KEY)
  if (isRequest(request) && Date.now() - request.startedAt <= VALID_FOR_MS) {
    return request.requestId.trim()
  }
  clearDesktopSocialAuthRequest()
  return ''
}

/**
 * Application and browser both show this part of the id. Any link can name a request of whoever sent it, and
 * only the user sees whether it is their own.
 */
export function confirmationCodeOf(requestId: string): string {
  return requestId.slice(0, 4)
}

/** Forgets the request; with an id, only that one. */
export function clearDesktopSocialAuthRequest(requestId?: string): void {
  if (requestId !== undefined && readDesktopSocialAuthRequestId() !== requestId) return
  writeStoredText(DESKTOP_SOCIAL_AUTH_REQUEST_STORAGE_KEY, null)
}

export function readDesktopSocialAuthTokenParam({ search }: Pick<Location, 'search'>): string {
  return readParameter(search, TOKEN_PARAMETER)
}

export function readDesktopAuthRequestIdParam({ search }: Pick<Location, 'search'>): string {
  return readParameter(search, REQUEST_ID_PARAMETER)
}

/**
 * The address that the operating system delivers to the desktop application, which takes only the answer to its
 * own request. The page at the location knows whose that is.
 */
export function buildDesktopAuthProtocolUrl(
  token: string,
  location: Pick<Location, 'search'>,
): string {
  const requestId = readDesktopAuthRequestIdParam(location)
  const parameters = new URLSearchParams({
    [TOKEN_PARAMETER]: token,
    ...(requestId && { [REQUEST_ID_PARAMETER]: requestId }),
  })
  return `${PROTOCOL_ADDRESS}?${parameters}`
}

function readParameter(search: string, name: string): string {
  return new URLSearchParams(search).get(name)?.trim() ?? ''
}

function isRequest(value: unknown): value is DesktopSocialAuthRequest {
  return (
    isPlainRecord(value) &&
    typeof value.requestId === 'string' &&
    value.requestId.trim() !== '' &&
    typeof value.startedAt === 'number'
  )
}
