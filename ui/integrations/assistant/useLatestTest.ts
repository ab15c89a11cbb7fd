import { useEffect, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import {
  AI_ENDPOINT_TEST_CONTEXT_EVENT,
  type EndpointTestContext,
} from '../../core/screens/endpointTestContext.ts'

/** The last run of the API test console in this workspace. */
export function useLatestTest(workspaceId: Id): EndpointTestContext | null {
  const [latest, setLatest] = useState<EndpointTestContext | null>(null)
  useEffect(() => {
    const take = ({ detail }: CustomEvent<EndpointTestContext>) => {
      if (detail.workspaceId === workspaceId) setLatest(detail)
    }
    window.addEventListener(AI_ENDPOINT_TEST_CONTEXT_EVENT, take)
    return () => window.removeEventListener(AI_ENDPOINT_TEST_CONTEXT_EVENT, take)
  }, [workspaceId])
  return latest
}

export function hasFailed({ response }: EndpointTestContext): boolean {
  return response === null || response.statusCode >= 400
}
