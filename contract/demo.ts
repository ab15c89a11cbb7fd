import type { CurrentUser } from './api/account.ts'
import type { AnswerOf, CallName, Sent } from './calls.ts'

/** The back end inside the page that answers the web demo. */
export interface DemoLayer {
  /** Answers at once, or throws a `DemoRefusal`. Off the demo route it takes only its own public links. */
  readonly routeDemoRequest: <Name extends CallName>(
    name: Name,
    sent: Sent<Name>,
    isDemoRoute: boolean,
  ) => DemoRouteResult<AnswerOf<Name>>
  readonly createDemoUser: () => CurrentUser
  readonly resetDemoStore: () => void
}

export type DemoRouteResult<Answer> =
  { readonly handled: false } | { readonly handled: true; readonly payload: Answer }

/** Its message is a Korean sentence for the visitor, its code the one of the backend. */
export interface DemoRefusal extends Error {
  /** 404 for what is gone. */
  readonly status: 400 | 404
  readonly code: string
}
