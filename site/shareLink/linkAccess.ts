import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import { isApiReadAccessDenied } from '../../ui/core/http/apiError.ts'
import type { Loaded } from '../../ui/core/state/useLoaded.ts'

/** How far a visitor has come. */
export type LinkAccess =
  | { readonly kind: 'reading' }
  | { readonly kind: 'failed'; readonly failure: unknown }
  | ({ readonly kind: 'gate' } & GateState)
  | { readonly kind: 'open'; readonly meta: PublicShareLinkMeta }

export interface GateState {
  readonly meta: PublicShareLinkMeta
  readonly isSubmitting: boolean
  /** Why the last password did not open the link, or null. */
  readonly failure: unknown
}

/** Counted, so that the same password is asked again. */
export interface PasswordAttempt {
  readonly password: string | null
  readonly count: number
}

export function linkAccess(
  { value: meta, failure }: Pick<Loaded<PublicShareLinkMeta | null>, 'value' | 'failure'>,
  list: Pick<Loaded<unknown>, 'isLoaded' | 'isLoading' | 'failure'>,
  { password }: PasswordAttempt,
): LinkAccess {
  if (!meta) return failure ? { kind: 'failed', failure } : { kind: 'reading' }
  const needsPassword =
    meta.passwordProtected || password !== null || isApiReadAccessDenied(list.failure)
  return needsPassword && !list.isLoaded
    ? { kind: 'gate', meta, isSubmitting: list.isLoading, failure: list.failure }
    : { kind: 'open', meta }
}
