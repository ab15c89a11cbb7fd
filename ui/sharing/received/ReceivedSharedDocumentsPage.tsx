import { useEffect, useEffectEvent, useMemo } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { filterReceivedTree } from '../../editors/published/receivedCategories.ts'
import { useTreeReading } from '../../editors/published/useTreeReading.ts'
import { useTreeSearch } from '../../editors/published/useTreeSearch.ts'
import { useExports } from '../useExports.ts'
import { useTreeReopening } from '../useTreeReopening.ts'
import { ReceivedNavigation } from './ReceivedNavigation.tsx'
import { ReceivedReading } from './ReceivedReading.tsx'
import { branchesAbove, recentWorkOf } from './receivedChoice.ts'
import { receivedSource } from './receivedSource.ts'
import { useReceivedDocuments, useSeenMark } from './useReceivedDocuments.ts'
import { useRequestsPanel } from './useRequestsPanel.ts'
import { useShareRequests } from './useShareRequests.ts'
import '../sharePage.css'

interface ReceivedSharedDocumentsPageProps {
  /** Hears how many share requests wait, after each load. */
  readonly onPendingRequestCountChange: (count: number) => void
  /** The listed version of the document is on the screen. */
  readonly onDocumentRead: (publishedDocumentId: Id) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

/** What other workspaces share with the user or with this workspace, and their waiting requests. */
export function ReceivedSharedDocumentsPage({
  onPendingRequestCountChange,
  onDocumentRead,
  onOpenEndpointTest,
}: ReceivedSharedDocumentsPageProps) {
  useAppLanguage()
  const workspaceId = useScreenContext().workspace.id
  const source = useMemo(() => receivedSource(workspaceId), [workspaceId])
  const { list, tree, edition, recentlyAddedKeys } = useReceivedDocuments(workspaceId)
  const search = useTreeSearch(tree, filterReceivedTree)
  const open = useTreeReading(source, tree, search, edition)
  const { choice, shown } = open
  useSeenMark(workspaceId, list, shown.document, shown.reading.document.value, onDocumentRead)
  const exports = useExports('received', source)

  const requests = useShareRequests(workspaceId, {
    onCountChange: onPendingRequestCountChange,
    onAccepted: list.reload,
  })
  const panel = useRequestsPanel(requests.list)

  useTreeReopening({
    shown: recentWorkOf(open),
    tree,
    list,
    goTo(target) {
      search.setText('')
      open.choose(target)
    },
    reopenOther({ shareRequestDocumentId }) {
      if (shareRequestDocumentId === undefined || requests.list.isLoading) return false
      search.setText('')
      panel.show(shareRequestDocumentId)
      return true
    },
  })

  const reveal = useEffectEvent(() => search.open(branchesAbove(open)))
  useEffect(() => {
    if (choice) reveal()
  }, [choice])

  return (
    <div className="share-page">
      <ReceivedNavigation
        list={list}
        search={search}
        view={{ ...open.view, recentlyAddedKeys }}
        requests={requests}
        panel={panel}
        exportMessages={exports.messages}
      />
      <ReceivedReading shown={shown} exports={exports} onOpenEndpointTest={onOpenEndpointTest} />
    </div>
  )
}
