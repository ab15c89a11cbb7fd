import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { ApiError } from '../../core/http/apiError.ts'
import {
  heldAnswer,
  refusal,
  type StubbedBackend,
  stubBackend,
} from '../../core/testing/stubBackend.ts'
import { AuthScreen, type AuthScreenProps } from './AuthScreen.tsx'
import { failureProblem } from './problem.ts'

const SEND_SIGN_UP_CODE = 'POST /api/auth/register/email-code'
const SEND_RESET_CODE = 'POST /api/auth/reset-password/email-code'
const VERIFY = 'POST /api/auth/reset-password/verify-code'
/** Takes no typing, and keeps the keyboard focus. */
const HELD = { readOnly: true, disabled: false }

let backend: StubbedBackend
const onLogin = vi.fn(async () => {})
const onRegister = vi.fn(async () => {})
const onResetPassword = vi.fn(async () => true)

beforeEach(() => {
  // A code shows how long it is valid, to the second.
  vi.useFakeTimers({ toFake: ['Date'] })
  for (const call of [onLogin, onRegister, onResetPassword]) call.mockClear()
  backend = stubBackend({
    [SEND_SIGN_UP_CODE]: undefined,
    [SEND_RESET_CODE]: undefined,
    [VERIFY]: undefined,
  })
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  window.history.replaceState({}, '', '/')
})

const open = (mode: 'login' | 'register' | 'reset') => {
  window.history.replaceState({}, '', `/?auth=${mode}`)
  return render(card())
}
const card = (refusal: AuthScreenProps['refusal'] = null) => (
  <AuthScreen
    isDesktopMacWindow={false}
    initialEmail=""
    cameByLink={false}
    isSubmitting={false}
    notice=""
    onRefusalOutdated={() => {}}
    onGoogleLogin={async () => {}}
    {...{ refusal, onLogin, onRegister, onResetPassword }}
  />
)
const expectMarked = (field: HTMLElement | undefined) => {
  expect([...document.querySelectorAll('[aria-invalid=true]')]).toEqual([field])
  expect(document.activeElement).toBe(field)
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

it('opens each form in its first empty field', () => {
  open('login')
  expect(document.activeElement).toBe(screen.getByLabelText('이메일'))
  type('이메일', 'doyun@example.com')
  press('회원가입')
  expect(document.activeElement).toBe(screen.getByLabelText('이름'))
  press('로그인으로 돌아가기')
  expect(document.activeElement).toBe(screen.getByLabelText('비밀번호'))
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
    expectMarked(screen.getByLabelText(label))
  })

  it('leads to a missing consent, at every try', () => {
    open('register')
    fill()
    const privacy = screen.getAllByRole('checkbox')[1]
    if (privacy) fireEvent.click(privacy)
    press('무료로 가입하기')
    screen.getByLabelText('이름').focus()
    press('무료로 가입하기')
    expectMarked(privacy)
  })

  it('holds the address while its code is sent, and counts down afterwards', async () => {
    open('register')
    const sent = heldAnswer<undefined>()
    backend.answers[SEND_SIGN_UP_CODE] = sent.answer
    type('이메일', 'doyun@example.com')
    press('인증 코드 보내기')
    expect(screen.getByLabelText<HTMLInputElement>('이메일')).toMatchObject(HELD)
    sent.give(undefined)
    await screen.findByText('인증 코드를 보냈습니다. 남은 시간 10:00')

    type('이메일', 'other@example.com')
    expect(screen.queryByText(/남은 시간/)).toBeNull()
  })

  it('tells a registered user to sign in', async () => {
    open('register')
    backend.answers[SEND_SIGN_UP_CODE] = refusal(409, 'Registered already', 'EMAIL_TAKEN')
    type('이메일', 'doyun@example.com')
    press('인증 코드 보내기')
    await screen.findByText('Registered already')
    expectMarked(screen.getByLabelText('이메일'))
  })
})

describe('a new password', () => {
  const prove = async () => {
    const view = open('reset')
    type('이메일', 'Doyun@example.com')
    press('인증 코드 보내기')
    await screen.findByText(/남은 시간/)
    type('이메일 인증 코드', '123456')
    press('코드 확인')
    await screen.findByText('인증이 완료되었습니다. 새 비밀번호를 입력해 주세요.')
    type('새 비밀번호', 'secret-34')
    type('새 비밀번호 확인', 'secret-34')
    return view
  }
  const submit = () => press('비밀번호 재설정')

  it('keeps the focus in a form that waits, and hands it to the new password', async () => {
    open('reset')
    const verified = heldAnswer<undefined>()
    backend.answers[VERIFY] = verified.answer
    type('이메일', 'doyun@example.com')
    type('이메일 인증 코드', '123456')
    press('코드 확인')
    for (const label of ['이메일', '이메일 인증 코드']) {
      expect(screen.getByLabelText(label)).toMatchObject(HELD)
    }
    verified.give(undefined)
    const password = await screen.findByLabelText('새 비밀번호')
    expect(document.activeElement).toBe(password)
  })

  it('selects a refused code, at every try', async () => {
    open('reset')
    backend.answers[VERIFY] = () =>
      Response.json({ code: 'EMAIL_CODE_INVALID', message: 'wrong' }, { status: 400 })
    type('이메일', 'doyun@example.com')
    const field = screen.getByLabelText('이메일 인증 코드')
    field.focus()
    for (const code of ['111111', '222222']) {
      type('이메일 인증 코드', code)
      press('코드 확인')
      await waitFor(() => expect(field).toMatchObject({ selectionStart: 0, selectionEnd: 6 }))
    }
  })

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

  it.each([
    { errorCode: 'PASSWORD_TOO_SHORT', field: '새 비밀번호', code: '123456' },
    { errorCode: 'EMAIL_CODE_EXPIRED', field: '이메일 인증 코드', code: '' },
  ])('refused with $errorCode leaves the code "$code"', async ({ errorCode, field, code }) => {
    onResetPassword.mockResolvedValueOnce(false)
    const view = await prove()
    await act(async () => submit())
    view.rerender(card(failureProblem(new ApiError('refused', 400, '', errorCode), '')))
    expect(screen.getByLabelText<HTMLInputElement>('이메일 인증 코드').value).toBe(code)
    expect(screen.getByLabelText<HTMLInputElement>('이메일').disabled).toBe(code !== '')
    expectMarked(screen.getByLabelText(field))
  })
})
