import type { CallName } from '../../../contract/calls.ts'
import { errorText } from '../../core/errorText.ts'
import { refusalOf } from '../../core/http/refusalOf.ts'

export type AuthField =
  'email' | 'code' | 'password' | 'passwordConfirm' | 'workspaceName' | 'terms' | 'privacy'

/** What keeps a form from going on, and the field that it speaks of. */
export interface Problem {
  readonly text: string
  readonly field: AuthField | null
}

type AuthCall = Extract<CallName, `POST /api/auth/${string}`>

export function problemIn(field: AuthField, text: string): Problem {
  return { text, field }
}

export function failureProblem(failure: unknown, otherwise: string): Problem {
  const field = refusalOf<AuthCall, AuthField>(failure, {
    EMAIL_TAKEN: 'email',
    ACCOUNT_NOT_FOUND: 'email',
    EMAIL_CODE_INVALID: 'code',
    EMAIL_CODE_EXPIRED: 'code',
    PASSWORD_TOO_SHORT: 'password',
    NAME_REQUIRED: 'workspaceName',
  })
  return { text: errorText(failure, otherwise), field }
}
