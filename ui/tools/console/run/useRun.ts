import { useEffect, useRef, useState } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import { type Answer, prepareAnswer } from '../answer/answer.ts'
import type { EndpointRequestRecord } from '../requests/records.ts'
import type { RequestStore } from '../requests/requestStore.ts'
import { type RunFailure, runEndpointTest } from './run.ts'

export type Run = ReturnType<typeof useRun>

interface Shown {
  /** The request that both belong to. */
  readonly requestId: string | null
  readonly answer: Answer | null
  readonly failure: RunFailure | null
}

/** One run at a time. What comes of it is shown only while its request is the selected one. */
export function useRun(store: RequestStore, selectedId: string | null, workspaceId: Id) {
  const [isRunning, setRunning] = useState(false)
  const [shown, setShown] = useState(nothingFor(selectedId))
  if (shown.requestId !== selectedId) setShown(nothingFor(selectedId))
  const isOpen = useRef(true)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  async function start(request: EndpointRequestRecord): Promise<void> {
    const show = (changes: Partial<Shown>) =>
      setShown((now) => (now.requestId === request.id ? { ...now, ...changes } : now))
    store.flush()
    setRunning(true)
    show({ failure: null })
    const { result, failure } = await runEndpointTest(request, workspaceId)
    const answer = result && (await prepareAnswer(result))
    // The store of a closed console would write over that of the next one.
    if (!isOpen.current) return
    if (result) {
      const lastRunAt = new Date().toISOString()
      store.change(request.id, () => ({ lastRunAt, lastStatusCode: result.statusCode }))
    }
    show(answer ? { answer } : { failure })
    setRunning(false)
  }

  const clear = () => setShown(({ requestId }) => nothingFor(requestId))
  return { isRunning, answer: shown.answer, failure: shown.failure, start, clear }
}

function nothingFor(requestId: string | null): Shown {
  return { requestId, answer: null, failure: null }
}
