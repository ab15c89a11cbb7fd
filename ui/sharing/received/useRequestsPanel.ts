import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { ReceivedSharedNotificationFocus } from '../../core/screens/frameOffer.ts'
import type { TreeChoice } from '../../editors/published/useTreeReading.ts'
import { useRequestOnce } from '../useRequestedChoice.ts'
import type { ShareRequests } from './useShareRequests.ts'

export interface RequestsPanel {
  readonly isOpen: boolean
  readonly toggle: () => void
  /** The request that the latest notification is about. */
  readonly focusedShareId: Id | null
}

/** Folded until the user or a notification opens it. */
export function useRequestsPanel(
  { requestKey, pendingSourceDocumentId }: ReceivedSharedNotificationFocus,
  { value: requests, isLoading }: ShareRequests['list'],
  choice: TreeChoice | null,
  onFocused: () => void,
): RequestsPanel {
  const [isOpen, setOpen] = useState(false)
  const [focused, setFocused] = useState<{ key: number; shareId: Id | null } | null>(null)

  useRequestOnce(requestKey, pendingSourceDocumentId !== null && !isLoading, choice, () => {
    const request = requests.find((one) => one.sourceDocumentId === pendingSourceDocumentId)
    setOpen(true)
    setFocused({ key: requestKey, shareId: request?.shareId ?? null })
    onFocused()
  })

  return {
    isOpen,
    toggle: () => setOpen(!isOpen),
    focusedShareId: focused?.key === requestKey ? focused.shareId : null,
  }
}
