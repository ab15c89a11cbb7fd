import type { DesktopSocialAuthToken } from '../contract/desktop.ts'

// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what is refused
const BLANK_OR_CONTROL = /[\s\u0000-\u001f\u007f]/
const MAX_TOKEN_LENGTH = 2048

interface ProtocolUrlsOptions {
  readonly revealMainWindow: () => void
  readonly onToken: () => void
}

export type ProtocolUrls = ReturnType<typeof createProtocolUrls>

/**
 * The application's own URL scheme, through which the user's browser hands a sign-in back. The token is
 * kept until the page has used it, because it may arrive before there is a page.
 */
export function createProtocolUrls({ revealMainWindow, onToken }: ProtocolUrlsOptions) {
  let pending: DesktopSocialAuthToken | null = null
  return { consumeProtocolUrl, getPendingToken: () => pending, clearToken, forgetToken }

  function consumeProtocolUrl(value: string): boolean {
    const token = readSocialAuthToken(value)
    if (token === null && !isGitAuthReturn(value)) return false
    if (token !== null) pending = { token, requestId: readRequestId(value) }
    revealMainWindow()
    if (token !== null) onToken()
    return true
  }

  /** A page forgets the token it has used; a newer one stays. */
  function clearToken(token: unknown): true {
    if (token === pending?.token) pending = null
    return true
  }

  function forgetToken(): void {
    pending = null
  }
}

export function readSocialAuthToken(value: string): string | null {
  const url = parseOwnUrl(value, 'desktop-auth')
  const tokens = url?.searchParams.getAll('desktopSocialAuthToken') ?? []
  const [token = ''] = tokens
  const isToken = token !== '' && token.length <= MAX_TOKEN_LENGTH && !BLANK_OR_CONTROL.test(token)
  return tokens.length === 1 && isToken ? token : null
}

/** Whether that request is ours, only the page knows. */
function readRequestId(url: string): string {
  return new URL(url).searchParams.get('desktopAuthRequestId') ?? ''
}

export function isGitAuthReturn(value: string): boolean {
  return parseOwnUrl(value, 'git-auth')?.href === 'quorvane://git-auth/callback'
}

function parseOwnUrl(value: string, host: string): URL | null {
  if (!URL.canParse(value)) return null
  const url = new URL(value)
  const isPlain = !url.port && !url.username && !url.password && !url.hash
  const isCallback =
    url.protocol === 'quorvane:' && url.hostname === host && url.pathname === '/callback'
  return isPlain && isCallback ? url : null
}
