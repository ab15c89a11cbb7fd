import type { ExpectedDeletion } from '../../../contract/api/common.ts'
import type { CallName, RefusalOf } from '../../../contract/calls.ts'
import { refusalOf } from '../http/refusalOf.ts'
import { translate } from '../language/translate.ts'

/** What the user is asked, and the state that they confirm with it, as far as the backend tells it. */
export interface DeletionQuestion extends ExpectedDeletion {
  readonly text: string
}

/** The same question, once the deletion would take other things than were confirmed. */
export function asChanged(question: DeletionQuestion): DeletionQuestion {
  const reason = translate('삭제할 내용이 변경되었습니다. 다시 확인해 주세요.')
  return { ...question, text: `${reason}\n${question.text}` }
}

/** Each says what the user has confirmed. */
type ConfirmedCall = {
  [Name in CallName]: 'DELETION_CHANGED' extends RefusalOf<Name> ? Name : never
}[CallName]

export function isOtherDeletion(failure: unknown): boolean {
  return refusalOf<ConfirmedCall, boolean>(failure, { DELETION_CHANGED: true }) ?? false
}
