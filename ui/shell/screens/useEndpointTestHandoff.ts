import { useState } from 'react'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { EndpointTestHandoff } from '../../core/screens/frameOffer.ts'

type Handoff = Omit<EndpointTestHandoff, 'clear'>

/** Holds a seed until the console takes it or the workspace changes. */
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
