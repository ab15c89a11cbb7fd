import { useEffect, useEffectEvent, useRef } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { RecentWorkReport } from '../../core/screens/recentWork.ts'
import { useReopening } from '../../core/screens/useReopening.ts'
import {
  createEndpointRequestFromSeed,
  type EndpointRequestRecord,
  requestName,
  requestSeedId,
} from './requests/records.ts'
import type { RequestStore } from './requests/requestStore.ts'

export interface ConsoleInputs {
  /** A request that a document handed over; it becomes a saved one when the key changes. */
  readonly incomingSeed: EndpointTestSeed | null
  readonly incomingSeedWorkspaceId: Id | null
  readonly incomingSeedKey: number
  readonly onIncomingSeedConsumed: () => void
}

interface Console {
  readonly store: RequestStore
  readonly workspaceId: Id
  readonly selected: EndpointRequestRecord | undefined
  /** The frame has had a request selected. */
  readonly onArrival: (from: 'document' | 'recent-work') => void
}

/** Opens what the frame asks for, and tells it which request is open. */
export function useFrameWishes(
  inputs: ConsoleInputs,
  { store, workspaceId, selected, onArrival }: Console,
): void {
  // A request that is gone leaves the console as it is.
  useReopening(selected ? recentWorkOf(selected) : null, ({ requestId = '' }) => {
    if (store.select(requestId)) onArrival('recent-work')
    return true
  })

  const { incomingSeedKey } = inputs
  const takenKey = useRef(0)
  const takeSeed = useEffectEvent((key: number) => {
    const { incomingSeed: seed, incomingSeedWorkspaceId } = inputs
    if (!seed || incomingSeedWorkspaceId !== workspaceId || key === takenKey.current) return
    takenKey.current = key
    store.add(createEndpointRequestFromSeed(seed, requestSeedId(workspaceId, key)))
    onArrival('document')
    inputs.onIncomingSeedConsumed()
  })
  useEffect(() => takeSeed(incomingSeedKey), [incomingSeedKey])
}

function recentWorkOf(request: EndpointRequestRecord): RecentWorkReport {
  return {
    menu: 'endpoint-test',
    kind: 'endpoint-request',
    label: requestName(request),
    detail: request.linkedDocumentLabel || request.categoryPath.join(' / ') || 'API 테스트',
    targetKey: `request:${request.id}`,
    restore: { requestId: request.id, documentId: request.linkedDocumentId },
  }
}
