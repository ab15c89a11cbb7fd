import type { CurrentUser } from './api/account.ts'

/** The back end inside the page that answers the web demo. */
export interface DemoLayer {
  /** Answers at once, or throws a `DemoRefusal`. Off the demo route it takes only its own public links. */
  readonly routeDemoRequest: (path: string, call: DemoCall, isDemoRoute: boolean) => DemoRouteResult
  readonly createDemoUser: () => CurrentUser
  readonly resetDemoStore: () => void
}

export interface DemoCall {
  readonly method?: string
  /** Only JSON text is read. */
  readonly body?: unknown
}

export type DemoRouteResult =
  { readonly handled: false } | { readonly handled: true; readonly payload?: unknown }

/** Its message is a Korean sentence for the visitor. */
export interface DemoRefusal extends Error {
  /** 404 for what is gone. */
  readonly status: 400 | 404
}
