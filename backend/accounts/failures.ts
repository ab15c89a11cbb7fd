import { failures } from '../base/errors.ts'

export const accountFailure = failures({
  EMAIL_TAKEN: [409, '이미 가입된 이메일입니다. 로그인하거나 비밀번호를 재설정해 주세요.'],
  MAIL_NOT_SENT: [503, '인증 코드 발송에 실패했습니다.'],
  EMAIL_CODE_INVALID: [400, '이메일 인증 코드가 올바르지 않습니다.'],
  EMAIL_CODE_EXPIRED: [400, '이메일 인증 코드가 만료되었습니다. 새 코드를 받아 주세요.'],
  PASSWORD_TOO_SHORT: [400, '비밀번호는 8자 이상으로 입력해 주세요.'],
  WORKSPACE_NAME_REQUIRED: [400, '개인 워크스페이스 이름을 입력해 주세요.', 'NAME_REQUIRED'],
  TERMS_REQUIRED: [400, '이용약관에 동의해 주세요.', 'CONSENT_REQUIRED'],
  PRIVACY_REQUIRED: [400, '개인정보 수집·이용에 동의해 주세요.', 'CONSENT_REQUIRED'],
  // Not 401: that makes the client forget its cookies while the next try is already on its way.
  INVALID_CREDENTIALS: [400, '이메일 또는 비밀번호가 올바르지 않습니다.'],
  ACCOUNT_NOT_FOUND: [404, '가입된 계정을 찾지 못했습니다. 이메일을 확인해 주세요.'],
  GOOGLE_TOKEN_INVALID: [400, 'Supabase Google 로그인 정보를 찾지 못했습니다. 다시 시도해 주세요.'],
  GOOGLE_NOT_CONFIGURED: [503, 'Supabase Google 로그인 설정이 아직 완료되지 않았습니다.'],
  SIGNUP_EXPIRED: [400, '소셜 가입 정보가 만료되었습니다. 다시 로그인해 주세요.'],
  DESKTOP_TOKEN_INVALID: [
    400,
    '로그인 인증 정보가 만료되었거나 누락되었습니다. Quorvane 앱에서 다시 시도해 주세요.',
  ],
})
