import { useState } from 'react'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'

interface Handoff {
  readonly workspaceId: number | null
  readonly seed: EndpointTestSeed | null
  /** The console takes the seed when this grows. */
  readonly key: number
}

/** A request on its way from a document to the API test console of the same workspace. */
export function useEndpointTestHandoff(workspaceId: number | null) {
  const [handoff, setHandoff] = useState<Handoff>({ workspaceId, seed: null, key: 0 })
  const clear = () => setHandoff(({ key }) => ({ workspaceId, seed: null, key }))
  if (handoff.workspaceId !== workspaceId) clear()
  return {
    ...handoff,
    send: (seed: EndpointTestSeed) =>
      setHandoff(({ key }) => ({ workspaceId, seed, key: Math.max(key + 1, Date.now()) })),
    clear,
  }
}
