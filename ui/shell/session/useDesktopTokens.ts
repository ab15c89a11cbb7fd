import { useEffect, useEffectEvent, useRef } from 'react'
import type { DesktopSocialAuthToken } from '../../../contract/desktop.ts'
import {
  consumeDesktopSocialAuthHandoff,
  exchangeDesktopSocialAuthToken,
} from '../../core/api/account.ts'
import { desktopBridge } from '../../core/desktop.ts'
import { ApiError } from '../../core/http/apiError.ts'
import { translate } from '../../core/language/translate.ts'
import { readCurrentUser } from '../../core/session/currentUser.ts'
import {
  clearDesktopSocialAuthRequest,
  confirmationCodeOf,
  readDesktopSocialAuthRequestId,
} from '../../core/session/desktopHandoff.ts'

const POLL_MS = 750

interface DesktopTokenOptions {
  readonly isEnabled: boolean
  readonly onStart: () => void
  readonly onSignedIn: () => void
  readonly onFailed: (failure: unknown) => void
}

/**
 * Takes the sign-ins that the user completed in the default browser. They come back on two roads,
 * through the host and through the backend; whichever token arrives first is exchanged for a session.
 */
export function useDesktopTokens(options: DesktopTokenOptions): void {
  const { isEnabled } = options
  const exchanging = useRef<string | null>(null)
  const exchanged = useRef(new Set<string>())

  const accept = useEffectEvent(async (received: string | null, isOwnRequest: boolean) => {
    const token = received?.trim()
    if (!token || token === exchanging.current) return
    // Any web page can open the application with a token of its own account.
    if (!isOwnRequest || exchanged.current.has(token)) {
      await forgetInHost(token)
      if (!isOwnRequest && !exchanging.current && !readCurrentUser()) {
        options.onFailed(new Error(requestOverText()))
      }
      return
    }
    exchanging.current = token
    options.onStart()
    try {
      await exchangeDesktopSocialAuthToken(token)
      exchanged.current.add(token)
      await forgetInHost(token)
      options.onSignedIn()
    } catch (failure) {
      // The host would hand over a token that was refused with every return to the window.
      if (failure instanceof ApiError && failure.status >= 400 && failure.status < 500) {
        await forgetInHost(token)
        clearDesktopSocialAuthRequest()
      }
      options.onFailed(failure)
    } finally {
      if (exchanging.current === token) exchanging.current = null
    }
  })

  useEffect(() => {
    if (!isEnabled) return
    let isActive = true
    let isPolling = false

    const askHost = async () => {
      const pending = await desktopBridge()
        ?.getPendingDesktopSocialAuthToken()
        .catch(() => null)
      if (isActive && pending) await accept(pending.token, answersOwnRequest(pending))
    }
    const askBackend = async () => {
      const requestId = readDesktopSocialAuthRequestId()
      if (!requestId || isPolling) return
      isPolling = true
      try {
        const { token } = await consumeDesktopSocialAuthHandoff(requestId)
        if (!isActive || !token) return
        // Somebody may have signed in while the answer was under way.
        await accept(token, requestId === readDesktopSocialAuthRequestId())
      } catch {
        // The next round asks again.
      } finally {
        isPolling = false
      }
    }
    const askBoth = () => {
      if (document.visibilityState === 'hidden') return
      void askHost()
      void askBackend()
    }

    askBoth()
    const timer = setInterval(() => void askBackend(), POLL_MS)
    const unsubscribe = desktopBridge()?.onDesktopSocialAuthToken(
      (pending) => void accept(pending.token, answersOwnRequest(pending)),
    )
    window.addEventListener('focus', askBoth)
    document.addEventListener('visibilitychange', askBoth)
    return () => {
      isActive = false
      clearInterval(timer)
      unsubscribe?.()
      window.removeEventListener('focus', askBoth)
      document.removeEventListener('visibilitychange', askBoth)
    }
  }, [isEnabled])
}

/** While a sign-in waits for the browser: what both must show. Else an empty text. */
export function waitingForBrowserText(): string {
  const code = confirmationCodeOf(readDesktopSocialAuthRequestId())
  return code && translate('브라우저에서 로그인을 마쳐 주세요. 확인 코드: {0}', { 0: code })
}

function requestOverText(): string {
  return translate(
    '로그인 인증 정보가 만료되었거나 누락되었습니다. Quorvane 앱에서 다시 시도해 주세요.',
  )
}

function answersOwnRequest({ requestId }: DesktopSocialAuthToken): boolean {
  return requestId !== '' && requestId === readDesktopSocialAuthRequestId()
}

async function forgetInHost(token: string): Promise<void> {
  await desktopBridge()
    ?.clearPendingDesktopSocialAuthToken(token)
    .catch(() => undefined)
}
