import { useEffect, useEffectEvent, useMemo } from 'react'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { ReceivedSharedNotificationFocus } from '../../core/screens/frameOffer.ts'
import type { RecentWorkInputs } from '../../core/screens/recentWork.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { useRecentWorkReport } from '../../core/screens/useRecentWorkReport.ts'
import { filterReceivedTree } from '../../editors/published/receivedCategories.ts'
import { type TreeChoice, useTreeReading } from '../../editors/published/useTreeReading.ts'
import { useTreeSearch } from '../../editors/published/useTreeSearch.ts'
import { useExports } from '../useExports.ts'
import { restoredChoice, useRequestedChoice } from '../useRequestedChoice.ts'
import { ReceivedNavigation } from './ReceivedNavigation.tsx'
import { ReceivedReading } from './ReceivedReading.tsx'
import { branchesAbove, recentWorkOf } from './receivedChoice.ts'
import { receivedSource } from './receivedSource.ts'
import { useReceivedDocuments, useSeenMark } from './useReceivedDocuments.ts'
import { useRequestsPanel } from './useRequestsPanel.ts'
import { useShareRequests } from './useShareRequests.ts'
import '../sharePage.css'

interface ReceivedSharedDocumentsPageProps extends RecentWorkInputs {
  readonly focus: ReceivedSharedNotificationFocus
  /** Hears how many share requests wait, after each load. */
  readonly onPendingRequestCountChange: (count: number) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

const NO_TARGET = { publishedDocumentId: null, pendingSourceDocumentId: null }

/** What other workspaces share with the user or with this workspace, and their waiting requests. */
export function ReceivedSharedDocumentsPage({
  focus: lastNotification,
  recentRestore,
  recentRestoreKey,
  onRecentWorkChange,
  onPendingRequestCountChange,
  onOpenEndpointTest,
}: ReceivedSharedDocumentsPageProps) {
  useAppLanguage()
  const workspaceId = useScreenContext().workspace.id
  const source = useMemo(() => receivedSource(workspaceId), [workspaceId])
  const { list, tree, edition, recentlyAddedKeys } = useReceivedDocuments(workspaceId)
  const search = useTreeSearch(tree, filterReceivedTree)
  const open = useTreeReading(source, tree, search, edition)
  const { choice } = open
  useSeenMark(workspaceId, list, open.document, open.reading.document.value)
  const exports = useExports('received', source)

  // A notification ends every restore, so a restore that stands is the later wish.
  const focus = recentRestore ? { ...lastNotification, ...NO_TARGET } : lastNotification
  const clearSearch = () => search.setText('')
  const requests = useShareRequests(workspaceId, {
    onCountChange: onPendingRequestCountChange,
    onAccepted: list.reload,
  })
  const panel = useRequestsPanel(focus, requests.list, choice, clearSearch)

  const goTo = (target: TreeChoice) => {
    open.choose(target)
    clearSearch()
  }
  const restored = { key: recentRestoreKey, target: restoredChoice(recentRestore) }
  const notified = { key: focus.requestKey, target: restoredChoice(focus) }
  useRequestedChoice(restored, tree, choice, goTo)
  useRequestedChoice(notified, tree, choice, goTo)

  useRecentWorkReport(choice, recentWorkOf(open), onRecentWorkChange)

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
      <ReceivedReading open={open} exports={exports} onOpenEndpointTest={onOpenEndpointTest} />
    </div>
  )
}
