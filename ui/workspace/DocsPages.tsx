import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import type { DocsPage, DocsPagesOffer } from '../core/screens/frameOffer.ts'
import { ScreenLayer } from '../core/screens/ScreenLayer.tsx'
import { useSteadyElement } from '../core/screens/steadyInputs.tsx'
import { DocsWorkspacePage } from './DocsWorkspacePage.tsx'
import { WorkspaceLists } from './lists/WorkspaceLists.tsx'

interface DocsPagesProps extends DocsPagesOffer {
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

/** Every documents page of the workspace. Hidden ones keep everything the user left in them. */
export function DocsPages(docs: DocsPagesProps) {
  return (
    <WorkspaceLists>
      {docs.pages.map((page) => (
        <PageLayer key={page.id} page={page} docs={docs} />
      ))}
    </WorkspaceLists>
  )
}

function PageLayer({ page, docs }: { readonly page: DocsPage; readonly docs: DocsPagesProps }) {
  const content = useSteadyElement(DocsWorkspacePage, {
    sidebarMode: page.sidebarMode,
    recentRestore: page.restore,
    recentRestoreKey: page.restoreKey,
    onRequestSidebarModeChange: (mode) => docs.onSidebarModeChange(page.id, mode),
    onDirtyStateChange: (isDirty) => docs.onDirtyChange(page.id, isDirty),
    onRecentWorkChange: (report) => docs.onRecentWorkChange(page.id, report),
    onOpenEndpointTest: docs.onOpenEndpointTest,
  })
  return <ScreenLayer isActive={page.id === docs.activePageId}>{content}</ScreenLayer>
}
