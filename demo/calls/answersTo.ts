import type { AnswerOf, CallName, Sent } from '../../contract/calls.ts'
import { refuse } from '../refusals.ts'

/** What the demo has for each call of a subject. */
export type AnswersTo<Subject> = {
  readonly [Name in keyof Subject & CallName]: (sent: Sent<Name>) => AnswerOf<Name>
}

export function notOffered(): never {
  refuse('NOT_OFFERED')
}

/** For what is only acknowledged. */
export function done(): void {}
