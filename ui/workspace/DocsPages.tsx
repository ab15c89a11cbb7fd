import { useArrival } from '../core/screens/arrival.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import type { DocsPage, DocsPagesOffer } from '../core/screens/frameOffer.ts'
import { AtPlace } from '../core/screens/place.tsx'
import { ScreenLayer, type ScreenStage } from '../core/screens/ScreenLayer.tsx'
import { useSteadyElement } from '../core/screens/steadyInputs.tsx'
import { DocsWorkspacePage } from './DocsWorkspacePage.tsx'
import { WorkspaceLists } from './lists/WorkspaceLists.tsx'

interface DocsPagesProps extends DocsPagesOffer {
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

/** Every documents page of the workspace. Hidden ones keep everything the user left in them. */
export function DocsPages(docs: DocsPagesProps) {
  const { inSight, hold } = useArrival(docs.topPage, (former) =>
    docs.pages.some(({ id }) => id === former),
  )
  return (
    <WorkspaceLists>
      {docs.pages.map((page) => (
        <AtPlace key={page.id} place={page.id} places={docs}>
          <PageLayer
            page={page}
            docs={docs}
            isActive={page.id === docs.topPage}
            isInSight={page.id === inSight}
            hold={hold}
          />
        </AtPlace>
      ))}
    </WorkspaceLists>
  )
}

interface PageLayerProps extends ScreenStage {
  readonly page: DocsPage
  readonly docs: DocsPagesProps
}

function PageLayer({ page, docs, ...stage }: PageLayerProps) {
  const content = useSteadyElement(DocsWorkspacePage, {
    sidebarMode: page.sidebarMode,
    isDeleted: page.loss === 'deleted',
    onRequestSidebarModeChange: (mode) => docs.onSidebarModeChange(page.id, mode),
    onUnsavedChange: (isUnsaved) => docs.onUnsavedChange(page.id, isUnsaved),
    onOpenEndpointTest: docs.onOpenEndpointTest,
  })
  return <ScreenLayer {...stage}>{content}</ScreenLayer>
}
