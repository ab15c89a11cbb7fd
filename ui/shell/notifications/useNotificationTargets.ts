import { useCallback, useEffect, useEffectEvent, useState } from 'react'
import type { Notification } from '../../../contract/api/notifications.ts'
import type { DocumentTarget } from '../recentWork/useRecentWork.ts'

interface ReceivedFocus {
  readonly publishedDocumentId: number | null
  readonly pendingSourceDocumentId: number | null
  /** The received documents open the focus when this changes. */
  readonly requestKey: number
}

interface DocumentFocus {
  readonly workspaceId: number | null
  readonly document: DocumentTarget
}

interface NotificationTargetOptions {
  readonly activeWorkspaceId: number | null
  readonly openDocument: (document: DocumentTarget) => void
}

/** Where a chosen notification leads. */
export function useNotificationTargets({
  activeWorkspaceId,
  openDocument,
}: NotificationTargetOptions) {
  const [received, setReceived] = useState<ReceivedFocus>({
    publishedDocumentId: null,
    pendingSourceDocumentId: null,
    requestKey: 0,
  })
  const [awaited, setAwaited] = useState<DocumentFocus | null>(null)

  // A document of another workspace opens only once that workspace is the active one.
  const isDue =
    awaited !== null &&
    activeWorkspaceId !== null &&
    (awaited.workspaceId === null || awaited.workspaceId === activeWorkspaceId)
  const openAwaited = useEffectEvent(() => {
    if (!awaited) return
    setAwaited(null)
    openDocument(awaited.document)
  })
  useEffect(() => {
    if (isDue) openAwaited()
  }, [isDue])

  return {
    received,
    showDocument: useCallback(
      (workspaceId: number | null, document: DocumentTarget) =>
        setAwaited({ workspaceId, document }),
      [],
    ),
    showReceived: useCallback(
      ({ type, publishedDocumentId, sourceDocumentId }: Notification) =>
        setReceived(({ requestKey }) => ({
          publishedDocumentId: type === 'PUBLISHED_DOCUMENT_UPDATED' ? publishedDocumentId : null,
          pendingSourceDocumentId: type === 'PENDING_SHARE_REQUESTED' ? sourceDocumentId : null,
          requestKey: requestKey + 1,
        })),
      [],
    ),
    /** The user goes elsewhere by hand, so a later visit opens nothing by itself. */
    forgetReceived: useCallback(
      () =>
        setReceived(({ requestKey }) => ({
          publishedDocumentId: null,
          pendingSourceDocumentId: null,
          requestKey,
        })),
      [],
    ),
  }
}
