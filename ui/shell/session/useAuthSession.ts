import {
  useCallback,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import type {
  CurrentUser,
  LoginBody,
  PasswordResetBody,
  RegistrationBody,
} from '../../../contract/api/account.ts'
import { demoLogin, login, logout, register, resetPassword } from '../../core/api/account.ts'
import { withdrawDecisions } from '../../core/dialogs/decisionQueue.ts'
import { translate } from '../../core/language/translate.ts'
import {
  AUTH_STATE_CHANGED_EVENT,
  readCurrentUser,
  subscribeCurrentUser,
} from '../../core/session/currentUser.ts'
import { clearDesktopSocialAuthRequest } from '../../core/session/desktopHandoff.ts'
import { failureProblem, type Problem } from '../auth/problem.ts'
import { useDesktopTokens, waitingForBrowserText } from './useDesktopTokens.ts'
import { useSessionCheck } from './useSessionCheck.ts'
import { useSocialConsent } from './useSocialConsent.ts'

interface AuthSessionOptions {
  /** The demo route, with no public link in the location. */
  readonly allowDemoSessionRestore: boolean
  readonly isDesktopApp: boolean
  /** Somebody has signed in here who was not signed in before. */
  readonly onAuthenticated: () => void
  /** True right after the tools window closed: that return of the focus is no news. */
  readonly shouldSkipExternalSessionRefresh: () => boolean
}

export type AuthSession = ReturnType<typeof useAuthSession>

/** Who is signed in, and every way of signing in and out. */
export function useAuthSession({
  allowDemoSessionRestore,
  isDesktopApp,
  onAuthenticated,
  shouldSkipExternalSessionRefresh,
}: AuthSessionOptions) {
  const isDemoMode = allowDemoSessionRestore && !isDesktopApp
  const currentUser = useSyncExternalStore(subscribeCurrentUser, readCurrentUser)
  const [problem, setProblem] = useState<Problem | null>(null)
  const setError = useCallback(
    (text: string) => setProblem(text ? { text, field: null } : null),
    [],
  )
  const [notice, setNotice] = useState(isDesktopApp ? waitingForBrowserText : '')
  const [isLoggingIn, setIsLoggingIn] = useState(false)
  const isSigningOut = useRef(false)

  const startSignIn = (text = '') => {
    setIsLoggingIn(true)
    setError('')
    setNotice(text)
  }
  const finishSignIn = () => {
    // What is finished in the browser only now would take the place of whoever is signed in.
    clearDesktopSocialAuthRequest()
    setNotice('')
    setIsLoggingIn(false)
  }
  const failSignIn = (failure: unknown, otherwise: string) => {
    setProblem(failureProblem(failure, otherwise))
    setNotice('')
    setIsLoggingIn(false)
  }
  const signIn = async (call: () => Promise<CurrentUser>, failed: string): Promise<void> => {
    startSignIn()
    try {
      await call()
      finishSignIn()
    } catch (failure) {
      failSignIn(failure, failed)
    }
  }

  const { hasRestoredSession, check } = useSessionCheck({
    isDemoMode,
    allowsDemoUser: allowDemoSessionRestore,
    shouldSkipRefresh: shouldSkipExternalSessionRefresh,
  })

  // In the moment of the event, so that the next drawing shows all of it at once.
  const noteSignIn = useEffectEvent((next: CurrentUser | null) => {
    // Whom the first check finds has only come back.
    const hasSignedIn = hasRestoredSession || isLoggingIn
    if (next && next.id !== currentUser?.id && hasSignedIn) onAuthenticated()
    if (!next && !isSigningOut.current) setNotice(sessionEndedText())
  })
  useEffect(() => {
    const follow = ({ detail }: CustomEvent<CurrentUser | null>) => noteSignIn(detail)
    window.addEventListener(AUTH_STATE_CHANGED_EVENT, follow)
    return () => window.removeEventListener(AUTH_STATE_CHANGED_EVENT, follow)
  }, [])

  // Their questions would lie over the sign-in page.
  const userId = currentUser?.id ?? null
  useEffect(() => (userId === null ? undefined : withdrawDecisions), [userId])

  useDesktopTokens({
    // Until the first check has ended, a refusal of the old session could undo the new one.
    isEnabled: isDesktopApp && hasRestoredSession,
    onStart: () => startSignIn(translate('소셜 로그인 인증을 앱으로 연결하고 있습니다.')),
    onSignedIn: finishSignIn,
    onFailed: (failure) => {
      failSignIn(failure, translate('소셜 로그인 인증을 앱으로 연결하지 못했습니다.'))
      // What a stranger sent ends no sign-in that still waits.
      setNotice(waitingForBrowserText())
    },
  })

  const socialConsent = useSocialConsent({
    isDemoMode,
    onStart: () => {
      setError('')
      setNotice('')
    },
    onSignedIn: finishSignIn,
  })

  return {
    currentUser,
    /** Why the last sign-in, sign-up or new password was refused. */
    problem,
    error: problem?.text ?? '',
    setError,
    notice,
    setNotice,
    isLoggingIn,
    hasRestoredSession,
    /** Asks the backend whether the user is still signed in. */
    check,
    socialConsent,
    login: (credentials: LoginBody) =>
      signIn(() => login(credentials), translate('로그인에 실패했습니다.')),
    /** Enters the web demo; the caller hears of a failure, too. */
    demoLogin: async () => {
      startSignIn()
      try {
        await demoLogin()
        finishSignIn()
      } catch (failure) {
        failSignIn(failure, translate('데모 세션을 시작하지 못했습니다.'))
        throw failure
      }
      setNotice(
        translate(
          '파트너 API 운영 데모로 입장했습니다. 변경 사항은 저장되지 않고, 공개 링크·검토 요청·공유 문서 샘플은 다시 둘러볼 때 초기화됩니다.',
        ),
      )
    },
    register: (registration: RegistrationBody) =>
      signIn(() => register(registration), translate('회원가입에 실패했습니다.')),
    resetPassword: async (reset: PasswordResetBody): Promise<boolean> => {
      startSignIn()
      try {
        await resetPassword(reset)
        setNotice(translate('비밀번호를 재설정했습니다. 새 비밀번호로 로그인해 주세요.'))
        return true
      } catch (failure) {
        setProblem(failureProblem(failure, translate('비밀번호를 재설정하지 못했습니다.')))
        return false
      } finally {
        setIsLoggingIn(false)
      }
    },
    /** Signs out here even when the backend cannot be told. */
    signOut: async () => {
      if (isSigningOut.current) return
      isSigningOut.current = true
      await logout().catch(() => undefined)
      isSigningOut.current = false
      setError('')
      setNotice('')
    },
  }
}

function sessionEndedText(): string {
  return translate('로그인이 만료되었습니다. 다시 로그인해 주세요.')
}
