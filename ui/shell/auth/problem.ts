import { errorText } from '../../core/errorText.ts'
import { ApiError } from '../../core/http/apiError.ts'

export type AuthField =
  'email' | 'code' | 'password' | 'passwordConfirm' | 'workspaceName' | 'terms' | 'privacy'

/** What keeps a form from going on, and the field that it speaks of. */
export interface Problem {
  readonly text: string
  readonly field: AuthField | undefined
}

const REFUSED_FIELDS = new Map<string | null, AuthField>([
  ['EMAIL_TAKEN', 'email'],
  ['ACCOUNT_NOT_FOUND', 'email'],
  ['EMAIL_CODE_INVALID', 'code'],
  ['EMAIL_CODE_EXPIRED', 'code'],
  ['PASSWORD_TOO_SHORT', 'password'],
  ['NAME_REQUIRED', 'workspaceName'],
])

export function problemIn(field: AuthField, text: string): Problem {
  return { text, field }
}

/** `code` is the backend's name for its refusal. */
export function refusalProblem(text: string, code: string | null): Problem {
  return { text, field: REFUSED_FIELDS.get(code) }
}

export function failureProblem(failure: unknown, otherwise: string): Problem {
  const code = failure instanceof ApiError ? failure.code : null
  return refusalProblem(errorText(failure, otherwise), code)
}
