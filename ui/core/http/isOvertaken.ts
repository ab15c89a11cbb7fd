import type { CallName } from '../../../contract/calls.ts'
import { refusalOf } from './refusalOf.ts'

/** Each says which state the caller saw. */
type ExpectingCall =
  | 'PUT /api/documents/:documentId'
  | `PUT /api/${'drafts' | 'category-drafts'}/:draftId`
  | Extract<CallName, `${string}/versions/:versionId/${'restore' | 'publish'}`>

/** Somebody else's change came first. */
export function isOvertaken(failure: unknown): boolean {
  return (
    refusalOf<ExpectingCall, boolean>(failure, {
      VERSION_CONFLICT: true,
      CATEGORY_VERSION_CONFLICT: true,
    }) ?? false
  )
}
