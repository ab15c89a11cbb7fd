import { useTranslator } from '../core/language/useAppLanguage.ts'
import { PaneFailure } from '../core/layout/PaneFailure.tsx'
import type { Lists } from './lists/listsStore.ts'
import type { NavigationInputs } from './navigationInputs.ts'

/** For the status region of the pane: why its last action failed, and why its lists are old or missing. */
export function NavigationFailures({
  page,
  state,
  lists,
}: NavigationInputs & { readonly lists: Lists }) {
  const t = useTranslator()
  return (
    <>
      {state.failure && <PaneFailure texts={[t(state.failure)]} />}
      {lists.failure && <PaneFailure texts={[t(lists.failure)]} onRetry={page.lists.reload} />}
    </>
  )
}
