import { useCallback, useState } from 'react'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'

interface Handoff {
  readonly seed: EndpointTestSeed | null
  readonly workspaceId: number | null
  readonly key: number
}

/** A request on its way from a document to the API test console of the same workspace. */
export function useEndpointTestHandoff(workspaceId: number | null) {
  const [handoff, setHandoff] = useState<Handoff>({ seed: null, workspaceId: null, key: 0 })
  const isOwn = handoff.workspaceId === workspaceId
  return {
    seed: isOwn ? handoff.seed : null,
    workspaceId: isOwn ? handoff.workspaceId : null,
    key: handoff.key,
    send: useCallback(
      (seed: EndpointTestSeed) =>
        setHandoff(({ key }) => ({ seed, workspaceId, key: Math.max(key + 1, Date.now()) })),
      [workspaceId],
    ),
    clear: useCallback(() => setHandoff(({ key }) => ({ seed: null, workspaceId: null, key })), []),
  }
}
