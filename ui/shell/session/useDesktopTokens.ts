import { useEffect, useEffectEvent, useRef } from 'react'
import {
  consumeDesktopSocialAuthHandoff,
  exchangeDesktopSocialAuthToken,
} from '../../core/api/account.ts'
import { desktopBridge } from '../../core/desktop.ts'
import { ApiError } from '../../core/http/apiError.ts'
import { readCurrentUser } from '../../core/session/currentUser.ts'
import {
  clearDesktopSocialAuthRequest,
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
    const isForeign = readCurrentUser() !== null && !isOwnRequest
    if (isForeign || exchanged.current.has(token)) {
      await forgetInHost(token)
      return
    }
    exchanging.current = token
    options.onStart()
    try {
      await exchangeDesktopSocialAuthToken(token)
      exchanged.current.add(token)
      await forgetInHost(token)
      clearDesktopSocialAuthRequest()
      options.onSignedIn()
    } catch (failure) {
      // The host would hand over a token that was refused with every return to the window.
      if (failure instanceof ApiError && failure.status >= 400 && failure.status < 500) {
        await forgetInHost(token)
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
      const token = await desktopBridge()
        ?.getPendingDesktopSocialAuthToken()
        .catch(() => null)
      if (isActive && token) await accept(token, hasOwnRequest())
    }
    const askBackend = async () => {
      const requestId = readDesktopSocialAuthRequestId()
      if (!requestId || isPolling) return
      isPolling = true
      try {
        const { token } = await consumeDesktopSocialAuthHandoff(requestId)
        if (!isActive || !token) return
        clearDesktopSocialAuthRequest(requestId)
        await accept(token, true)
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
      ({ token }) => void accept(token, hasOwnRequest()),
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

function hasOwnRequest(): boolean {
  return readDesktopSocialAuthRequestId() !== ''
}

async function forgetInHost(token: string): Promise<void> {
  await desktopBridge()
    ?.clearPendingDesktopSocialAuthToken(token)
    .catch(() => undefined)
}
