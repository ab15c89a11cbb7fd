import { createContext, use } from 'react'

/**
 * A `column` stands beside others and scrolls by itself. A `page` is all that its reader looks at: with wider margins,
 * and on a phone the window scrolls.
 */
export type PaneKind = 'column' | 'page'

export const PaneKindContext = createContext<PaneKind>('column')

/** For the pane and what stays in sight in it. */
export function useIsPage(): boolean {
  return use(PaneKindContext) === 'page'
}
