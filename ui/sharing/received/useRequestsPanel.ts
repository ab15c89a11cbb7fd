import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { ShareRequests } from './useShareRequests.ts'

export interface RequestsPanel {
  readonly isOpen: boolean
  readonly toggle: () => void
  /** The request that the latest notification is about. */
  readonly focusedShareId: Id | null
  /** Opens the panel at the request for the document. */
  readonly show: (sourceDocumentId: Id) => void
}

/** Folded until the user or a notification opens it. */
export function useRequestsPanel({ value: requests }: ShareRequests['list']): RequestsPanel {
  const [isOpen, setOpen] = useState(false)
  const [focusedShareId, setFocusedShareId] = useState<Id | null>(null)
  return {
    isOpen,
    toggle() {
      setOpen(!isOpen)
      setFocusedShareId(null)
    },
    focusedShareId,
    show(sourceDocumentId) {
      const request = requests.find((one) => one.sourceDocumentId === sourceDocumentId)
      setOpen(true)
      setFocusedShareId(request?.shareId ?? null)
    },
  }
}
