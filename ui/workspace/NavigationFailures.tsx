import { RetryButton } from '../core/components/RetryButton.tsx'
import { useTranslator } from '../core/language/useAppLanguage.ts'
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
      {state.failure && <p className="docs-navigation-failure">{t(state.failure)}</p>}
      {tellsOfLists && (
        <div role="alert" className="docs-navigation-failure">
          <p>{t(lists.failure)}</p>
          <RetryButton onRetry={page.lists.reload} />
        </div>
      )}
    </>
  )
}
