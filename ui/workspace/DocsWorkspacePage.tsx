import { useMemo } from 'react'
import { joinClassNames } from '../core/components/joinClassNames.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import { useScreenContext } from '../core/screens/screenContext.ts'
import { useSteadyInputs } from '../core/screens/steadyInputs.tsx'
import { DocsNavigation } from './DocsNavigation.tsx'
import { PageDialogs } from './dialogs/PageDialogs.tsx'
import { draftSourceOf, targetOf } from './page/pageState.ts'
import { rightsOf } from './page/rights.ts'
import { type FrameInputs, useFrameTies } from './page/useFrameTies.ts'
import { usePage } from './page/usePage.ts'
import { WorkArea } from './workArea/WorkArea.tsx'
import './DocsWorkspacePage.css'

export interface DocsWorkspacePageProps extends FrameInputs {
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

/** The tree or the drafts on the left, the one open document, category or draft on the right. */
export function DocsWorkspacePage(props: DocsWorkspacePageProps) {
  useAppLanguage()
  const { workspace } = useScreenContext()
  const mode = workspace.scope === 'TEAM' ? props.sidebarMode : 'documents'
  const [page, state, isUnsaved] = usePage(props.onOpenEndpointTest)
  const reopenings = useFrameTies(page, state.open, isUnsaved, { ...props, sidebarMode: mode })

  const rights = useSteadyInputs(rightsOf(workspace, state.open))
  const { kind, id } = targetOf(state.open) ?? {}
  const selection = useMemo(() => (kind && id !== undefined ? { kind, id } : null), [kind, id])
  return (
    <div
      className={joinClassNames(
        'docs-shell docs-shell-embedded workspace-page workspace-page-documents',
        mode === 'drafts' && 'workspace-page-drafts',
      )}
    >
      <div className="workspace-page-body workspace-document-layout">
        <DocsNavigation
          page={page}
          mode={mode}
          selection={selection}
          sourceId={draftSourceOf(state.open)}
          revealKey={reopenings}
          rights={rights}
          state={state.navigation}
        />
        <WorkArea page={page} state={state} mode={mode} rights={rights} isUnsaved={isUnsaved} />
      </div>
      <PageDialogs {...{ page, state, rights }} restoreKey={reopenings} />
    </div>
  )
}
