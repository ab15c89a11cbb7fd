import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { ReceivedFocus } from '../../core/screens/frameOffer.ts'
import type { TreeChoice } from '../../editors/published/useTreeReading.ts'
import type { ShareRequests } from './useShareRequests.ts'

export interface RequestsPanel {
  readonly isOpen: boolean
  readonly toggle: () => void
  /** The request that the latest notification is about. */
  readonly focusedShareId: Id | null
}

/** Folded until the user or a notification opens it. A choice in the tree ends the waiting. */
export function useRequestsPanel(
  { requestKey, pendingSourceDocumentId }: ReceivedFocus,
  { value: requests, isLoading }: ShareRequests['list'],
  choice: TreeChoice | null,
  onFocused: () => void,
): RequestsPanel {
  const [isOpen, setOpen] = useState(false)
  const [focused, setFocused] = useState<{ key: number; shareId: Id | null } | null>(null)
  const wish = useRef({ key: 0, isWaiting: false, choiceThen: choice })

  const look = useEffectEvent(() => {
    if (requestKey !== wish.current.key) {
      const isWaiting = pendingSourceDocumentId !== null
      wish.current = { key: requestKey, isWaiting, choiceThen: choice }
    }
    if (choice !== wish.current.choiceThen) wish.current.isWaiting = false
    if (!wish.current.isWaiting || isLoading) return
    wish.current.isWaiting = false
    const request = requests.find((one) => one.sourceDocumentId === pendingSourceDocumentId)
    setOpen(true)
    setFocused({ key: requestKey, shareId: request?.shareId ?? null })
    onFocused()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them may end the waiting
  useEffect(() => look(), [requestKey, isLoading, choice])

  return {
    isOpen,
    toggle: () => setOpen(!isOpen),
    focusedShareId: focused?.key === requestKey ? focused.shareId : null,
  }
}
