import { useTranslator } from '../core/language/useAppLanguage.ts'
import { PaneFailure } from '../core/layout/PaneFailure.tsx'
import type { Lists } from './lists/listsStore.ts'
import type { NavigationInputs } from './navigationInputs.ts'

/** For the status region of the pane: why its last action failed, and why its lists may be old. */
export function NavigationFailures({
  page,
  selection,
  state,
  lists,
}: NavigationInputs & { readonly lists: Lists }) {
  const t = useTranslator()
  // With neither lists nor anything open, the work area tells of the failure.
  const tellsOfLists = lists.failure !== '' && (lists.status === 'ready' || selection !== null)
  return (
    <>
      {state.failure && <PaneFailure texts={[t(state.failure)]} />}
      {tellsOfLists && <PaneFailure texts={[t(lists.failure)]} onRetry={page.lists.reload} />}
    </>
  )
}
