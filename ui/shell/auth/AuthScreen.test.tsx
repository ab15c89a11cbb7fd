import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  heldAnswer,
  refusal,
  type StubbedBackend,
  stubBackend,
} from '../../core/testing/stubBackend.ts'
import { AuthScreen } from './AuthScreen.tsx'

const SEND_SIGN_UP_CODE = 'POST /api/auth/register/email-code'
const SEND_RESET_CODE = 'POST /api/auth/reset-password/email-code'
const VERIFY = 'POST /api/auth/reset-password/verify-code'

let backend: StubbedBackend
const onLogin = vi.fn(async () => {})
const onRegister = vi.fn(async () => {})
const onResetPassword = vi.fn(async () => true)

beforeEach(() => {
  for (const call of [onLogin, onRegister, onResetPassword]) call.mockClear()
  backend = stubBackend({
    [SEND_SIGN_UP_CODE]: undefined,
    [SEND_RESET_CODE]: undefined,
    [VERIFY]: undefined,
  })
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  window.history.replaceState({}, '', '/')
})

const open = (mode: 'login' | 'register' | 'reset') => {
  window.history.replaceState({}, '', `/?auth=${mode}`)
  render(
    <AuthScreen
      isDesktopMacWindow={false}
      initialEmail=""
      cameByLink={false}
      isSubmitting={false}
      error=""
      notice=""
      onErrorOutdated={() => {}}
      onGoogleLogin={async () => {}}
      {...{ onLogin, onRegister, onResetPassword }}
    />,
  )
}
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } })
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

it.each([
  ['', '', '이메일과 비밀번호를 입력해 주세요.'],
  [' ', 'secret', '이메일을 입력해 주세요.'],
  ['a@example.com', '  ', '비밀번호를 입력해 주세요.'],
])('refuses to sign in with "%s" and "%s"', (email, password, message) => {
  open('login')
  type('이메일', email)
  type('비밀번호', password)
  press('로그인')
  expect(screen.getByText(message)).toBeDefined()
  expect(onLogin).not.toHaveBeenCalled()
})

it('sends a password with its blanks', () => {
  open('login')
  type('이메일', ' A@example.com ')
  type('비밀번호', ' secret ')
  press('로그인')
  expect(onLogin).toHaveBeenCalledExactlyOnceWith({
    username: 'A@example.com',
    password: ' secret ',
  })
})

describe('signing up', () => {
  const fill = () => {
    type('이름', '김도윤')
    type('이메일', ' Doyun@Example.com ')
    type('이메일 인증 코드', '123456')
    type('비밀번호', 'secret-12')
    type('비밀번호 확인', 'secret-12')
    type('개인 워크스페이스 이름', ' 나의 문서 ')
    for (const consent of screen.getAllByRole('checkbox')) fireEvent.click(consent)
  }

  it('sends a trimmed address in lower case', () => {
    open('register')
    fill()
    press('무료로 가입하기')
    expect(onRegister).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        username: 'doyun@example.com',
        onboarding: expect.objectContaining({ personalWorkspaceName: '나의 문서' }),
      }),
    )
  })

  it.each([
    ['비밀번호 확인', 'other', '비밀번호 확인이 일치하지 않습니다.'],
    ['이메일 인증 코드', '12345 ', '이메일 인증 코드는 6자리로 입력해 주세요.'],
    ['개인 워크스페이스 이름', ' ', '개인 워크스페이스 이름을 입력해 주세요.'],
  ])('is refused with the %s "%s"', (label, value, message) => {
    open('register')
    fill()
    type(label, value)
    press('무료로 가입하기')
    expect(screen.getByText(message)).toBeDefined()
    expect(onRegister).not.toHaveBeenCalled()
  })

  it('holds the address while its code is sent, and counts down afterwards', async () => {
    open('register')
    const sent = heldAnswer<undefined>()
    backend.answers[SEND_SIGN_UP_CODE] = sent.answer
    type('이메일', 'doyun@example.com')
    press('인증 코드 보내기')
    expect(screen.getByLabelText<HTMLInputElement>('이메일').disabled).toBe(true)
    sent.give(undefined)
    await screen.findByText('인증 코드를 보냈습니다. 남은 시간 10:00')

    type('이메일', 'other@example.com')
    expect(screen.queryByText(/남은 시간/)).toBeNull()
  })

  it('tells a registered user to sign in', async () => {
    open('register')
    backend.answers[SEND_SIGN_UP_CODE] = refusal(409)
    type('이메일', 'doyun@example.com')
    press('인증 코드 보내기')
    await screen.findByText('이미 가입된 이메일입니다. 로그인하거나 비밀번호를 재설정해 주세요.')
  })
})

describe('a new password', () => {
  const prove = async () => {
    open('reset')
    type('이메일', 'Doyun@example.com')
    press('인증 코드 보내기')
    await screen.findByText(/남은 시간/)
    type('이메일 인증 코드', '123456')
    press('코드 확인')
    await screen.findByText('인증이 완료되었습니다. 새 비밀번호를 입력해 주세요.')
    type('새 비밀번호', 'secret-34')
    type('새 비밀번호 확인', 'secret-34')
  }
  const submit = () => press('비밀번호 재설정')

  it('leads to the sign-in form with the address filled in', async () => {
    await prove()
    submit()
    await screen.findByText('워크스페이스에 로그인')
    expect(onResetPassword).toHaveBeenCalledExactlyOnceWith({
      username: 'doyun@example.com',
      emailVerificationCode: '123456',
      newPassword: 'secret-34',
    })
    expect(screen.getByLabelText<HTMLInputElement>('이메일').value).toBe('Doyun@example.com')
  })

  it('can be asked for again after a refusal', async () => {
    onResetPassword.mockResolvedValueOnce(false)
    await prove()
    submit()
    await waitFor(() =>
      expect(screen.getByLabelText<HTMLInputElement>('이메일').disabled).toBe(false),
    )
    expect(screen.queryByLabelText('새 비밀번호')).toBeNull()
  })
})
