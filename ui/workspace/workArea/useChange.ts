import { useMemo } from 'react'
import type { Change } from '../../editors/editing.ts'
import { holdTurn, type Page } from '../page/page.ts'
import type { Forms, Kind } from '../page/pageState.ts'

/** How the editor of this form edits it. What an editor reports after it was replaced goes nowhere. */
export function useChange<K extends Kind>(page: Page, kind: K, formKey: number): Change<Forms[K]> {
  return useMemo(() => {
    const turn = holdTurn(page)
    return (update) =>
      turn.changeOpen(kind, (open) => {
        const form = open.formKey === formKey ? update(open.form) : open.form
        return form === open.form ? open : { ...open, form }
      })
  }, [page, kind, formKey])
}
