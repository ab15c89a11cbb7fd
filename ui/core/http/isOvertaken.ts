import type { CallName } from '../../../contract/calls.ts'
import { refusalOf } from './refusalOf.ts'

type Drafts = 'drafts' | 'category-drafts'

/** Each says which state the caller saw. */
type ExpectingCall =
  | 'PUT /api/documents/:documentId'
  | `PUT /api/${Drafts}/:draftId`
  | `POST /api/${Drafts}/:draftId/${'merge' | 'reject'}`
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
