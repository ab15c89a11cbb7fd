import { ArrowLeft } from 'lucide-react'
import { useEffect, useState } from 'react'
import type {
  LoginBody,
  PasswordResetBody,
  RegistrationBody,
} from '../../../contract/api/account.ts'
import { BrandLogo } from '../../core/brand/BrandLogo.tsx'
import { CardPage } from '../../core/components/CardPage.tsx'
import { AppLanguageSwitch } from '../../core/language/AppLanguageSwitch.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { LegalLink } from './ConsentChoices.tsx'
import { checkLogin, LoginForm } from './LoginForm.tsx'
import { PasswordResetForm } from './PasswordResetForm.tsx'
import type { Problem } from './problem.ts'
import { RegisterForm } from './RegisterForm.tsx'
import { usePasswordReset } from './usePasswordReset.ts'
import { useRegistration } from './useRegistration.ts'
import '../../core/components/CardPage.css'
import './signIn.css'

const MODES = ['login', 'register', 'reset'] as const
type AuthMode = (typeof MODES)[number]

export interface AuthScreenProps {
  readonly isDesktopMacWindow: boolean
  /** The address that a link was meant for. */
  readonly initialEmail: string
  readonly cameByLink: boolean
  readonly isSubmitting: boolean
  /** Why the backend turned the last try down. */
  readonly refusal: Problem | null
  readonly notice: string
  /** It was about another form. */
  readonly onRefusalOutdated: () => void
  readonly onLogin: (credentials: LoginBody) => Promise<unknown>
  readonly onGoogleLogin: () => Promise<unknown>
  readonly onRegister: (registration: RegistrationBody) => Promise<unknown>
  /** True when the new password holds. */
  readonly onResetPassword: (reset: PasswordResetBody) => Promise<boolean>
}

/** Sign-in, sign-up and password reset on one card. Each keeps its contents while another shows. */
export function AuthScreen(props: AuthScreenProps) {
  useAppLanguage()
  const { initialEmail, isSubmitting, refusal, notice, onRefusalOutdated } = props
  const [mode, setMode] = useState(readModeFromAddress)
  const [ownProblem, setOwnProblem] = useState<Problem | null>(null)
  const [login, setLogin] = useState<LoginBody>({ username: initialEmail, password: '' })
  const registration = useRegistration(initialEmail, setOwnProblem, props.onRegister)
  const reset = usePasswordReset({
    initialEmail,
    refusal: mode === 'reset' ? refusal : null,
    onRefusalOutdated,
    setProblem: setOwnProblem,
    onReset: props.onResetPassword,
    onDone: (username) => {
      setLogin({ username, password: '' })
      setMode('login')
    },
  })

  useEffect(() => {
    if (initialEmail)
      setLogin((form) => (form.username ? form : { ...form, username: initialEmail }))
  }, [initialEmail])
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever happened since makes it outdated
  useEffect(() => setOwnProblem(null), [refusal, notice])

  const switchTo = (next: AuthMode) => {
    setMode(next)
    setOwnProblem(null)
    onRefusalOutdated()
  }
  const submitLogin = () => {
    const missing = checkLogin(login)
    setOwnProblem(missing)
    if (!missing) {
      void props.onLogin({ username: login.username.trim(), password: login.password })
    }
  }
  const messages = { isSubmitting, problem: ownProblem ?? refusal, notice }
  return (
    <CardPage isDesktopMacWindow={props.isDesktopMacWindow} isAlwaysLight content={mode}>
      <div className="auth-language">
        <AppLanguageSwitch compact />
      </div>
      <BrandLogo />
      <h1 className="auth-title">{titleOf(mode)}</h1>
      <p className="auth-lead">{leadOf(mode)}</p>
      <ContextNote email={initialEmail.trim()} cameByLink={props.cameByLink} />
      {mode === 'login' && (
        <LoginForm
          {...messages}
          values={login}
          onChange={setLogin}
          onSubmit={submitLogin}
          onGoogleLogin={() => {
            setOwnProblem(null)
            void props.onGoogleLogin()
          }}
          onForgotPassword={() => switchTo('reset')}
        />
      )}
      {mode === 'register' && <RegisterForm {...messages} {...registration} />}
      {mode === 'reset' && <PasswordResetForm {...messages} {...reset} />}
      <ModeSwitch mode={mode} onChange={switchTo} />
      <p className="auth-legal">
        <LegalLink id="terms">{translate('이용약관')}</LegalLink>
        {' · '}
        <LegalLink id="privacy">{translate('개인정보처리방침')}</LegalLink>
      </p>
    </CardPage>
  )
}

function ContextNote({
  email,
  cameByLink,
}: {
  readonly email: string
  readonly cameByLink: boolean
}) {
  useAppLanguage()
  if (!email && !cameByLink) return null
  return (
    <p className="auth-note">
      {email
        ? translate('{0} 주소를 기준으로 인증 흐름을 이어갈 수 있습니다.', { 0: email })
        : translate('초대 링크나 공유 문서에서 들어온 경우 안내된 계정으로 시작해 주세요.')}
    </p>
  )
}

function ModeSwitch({
  mode,
  onChange,
}: {
  readonly mode: AuthMode
  readonly onChange: (mode: AuthMode) => void
}) {
  useAppLanguage()
  if (mode === 'login') {
    return (
      <p className="auth-switch">
        {translate('아직 계정이 없으신가요?')}{' '}
        <button type="button" className="auth-link" onClick={() => onChange('register')}>
          {translate('회원가입')}
        </button>
      </p>
    )
  }
  return (
    <p className="auth-switch">
      <button type="button" className="auth-link" onClick={() => onChange('login')}>
        <ArrowLeft />
        {translate('로그인으로 돌아가기')}
      </button>
    </p>
  )
}

function titleOf(mode: AuthMode): string {
  switch (mode) {
    case 'login':
      return translate('워크스페이스에 로그인')
    case 'register':
      return translate('무료 플랜으로 시작')
    case 'reset':
      return translate('비밀번호 재설정')
  }
}

function leadOf(mode: AuthMode): string {
  switch (mode) {
    case 'login':
      return translate('문서와 팀의 작업을 이어가세요.')
    case 'register':
      return translate('나만의 워크스페이스에서 문서 작성을 시작하세요.')
    case 'reset':
      return translate('이메일 인증으로 계정을 확인하고 안전하게 접근을 복구하세요.')
  }
}

function readModeFromAddress(): AuthMode {
  const named = new URLSearchParams(window.location.search).get('auth')
  return MODES.find((mode) => mode === named) ?? 'login'
}
