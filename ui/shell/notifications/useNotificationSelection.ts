import { useEffect, useEffectEvent, useState } from 'react'
import type { Notification } from '../../../contract/api/notifications.ts'
import { showAlert } from '../../core/dialogs/decisionQueue.ts'
import { hasUnsavedOnScreen } from '../../core/dialogs/unsavedWork.ts'
import { translate } from '../../core/language/translate.ts'
import type { ReceivedSharedNotificationFocus } from '../../core/screens/frameOffer.ts'
import type { DocumentTarget } from '../recentWork/useRecentWork.ts'

interface NotificationSelectionOptions {
  readonly activeWorkspaceId: number | null
  /** Asks about unsaved work before the workspace or the screen changes. */
  readonly mayLeave: () => Promise<boolean>
  /** False when the user is not in that workspace. */
  readonly selectWorkspace: (workspaceId: number) => Promise<boolean>
  readonly markRead: (id: number) => Promise<unknown>
  readonly openDocument: (document: DocumentTarget) => void
  readonly showReceivedDocuments: () => void
}

/** Leads from a notification to what it is about. */
export function useNotificationSelection({
  activeWorkspaceId,
  mayLeave,
  selectWorkspace,
  markRead,
  openDocument,
  showReceivedDocuments,
}: NotificationSelectionOptions) {
  const [received, setReceived] = useState<ReceivedSharedNotificationFocus>({
    publishedDocumentId: null,
    pendingSourceDocumentId: null,
    requestKey: 0,
  })
  const forgetReceived = () =>
    setReceived(({ requestKey }) => ({
      publishedDocumentId: null,
      pendingSourceDocumentId: null,
      requestKey,
    }))

  // The pages of the workspace before are gone by the time this is handled.
  const [approved, setApproved] = useState<DocumentTarget | null>(null)
  const openApproved = useEffectEvent(openDocument)
  useEffect(() => {
    if (!approved) return
    setApproved(null)
    openApproved(approved)
  }, [approved])

  const select = async (notification: Notification) => {
    const { id, readAt, type, title, targetWorkspaceId } = notification
    const isElsewhere = targetWorkspaceId !== null && targetWorkspaceId !== activeWorkspaceId
    // A document is opened as recent work, which asks by itself.
    const dropsScreen = type !== 'DOCUMENT_APPROVED' && hasUnsavedOnScreen()
    if ((isElsewhere || dropsScreen) && !(await mayLeave())) return
    if (!readAt) {
      markRead(id).catch(() => {
        // It stays in the inbox.
      })
    }
    if (isElsewhere) {
      forgetReceived()
      if (!(await selectWorkspace(targetWorkspaceId))) {
        await showAlert(translate('워크스페이스를 불러오지 못했습니다.'))
        return
      }
    }
    if (type === 'DOCUMENT_APPROVED') {
      setApproved({ id: notification.sourceDocumentId, title: title || translate('알림 문서') })
      return
    }
    setReceived(({ requestKey }) => ({
      publishedDocumentId:
        type === 'PUBLISHED_DOCUMENT_UPDATED' ? notification.publishedDocumentId : null,
      pendingSourceDocumentId:
        type === 'PENDING_SHARE_REQUESTED' ? notification.sourceDocumentId : null,
      requestKey: requestKey + 1,
    }))
    showReceivedDocuments()
  }

  return {
    received,
    /** The user goes elsewhere by hand, so a later visit opens nothing by itself. */
    forgetReceived,
    select,
  }
}
