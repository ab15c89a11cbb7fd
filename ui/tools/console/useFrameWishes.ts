import { useEffect, useEffectEvent, useRef } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { RecentWorkInputs, RecentWorkReport } from '../../core/screens/recentWork.ts'
import {
  createEndpointRequestFromSeed,
  type EndpointRequestRecord,
  requestName,
  requestSeedId,
} from './requests/records.ts'
import type { RequestStore } from './requests/requestStore.ts'

export interface ConsoleInputs extends RecentWorkInputs {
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

/** Opens what the frame asks for, once for each key, and tells it which request is open. */
export function useFrameWishes(
  inputs: ConsoleInputs,
  { store, workspaceId, selected, onArrival }: Console,
): void {
  const { recentRestoreKey, incomingSeedKey, onRecentWorkChange } = inputs
  const done = useRef({ restoreKey: 0, seedKey: 0 })

  const restore = useEffectEvent((key: number) => {
    if (key === 0 || key === done.current.restoreKey) return
    done.current.restoreKey = key
    if (store.select(inputs.recentRestore?.requestId ?? '')) onArrival('recent-work')
  })
  const takeSeed = useEffectEvent((key: number) => {
    const { incomingSeed: seed, incomingSeedWorkspaceId } = inputs
    if (!seed || incomingSeedWorkspaceId !== workspaceId || key === done.current.seedKey) return
    done.current.seedKey = key
    store.add(createEndpointRequestFromSeed(seed, requestSeedId(workspaceId, key)))
    onArrival('document')
    inputs.onIncomingSeedConsumed()
  })

  useEffect(() => restore(recentRestoreKey), [recentRestoreKey])
  useEffect(() => takeSeed(incomingSeedKey), [incomingSeedKey])
  // biome-ignore lint/correctness/useExhaustiveDependencies: a reopened request is reported again
  useEffect(() => {
    // The effects above may just have selected another one.
    if (selected?.id === store.read().selectedId) onRecentWorkChange(recentWorkOf(selected))
  }, [store, selected, recentRestoreKey, onRecentWorkChange])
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
