import { useEffect, useState } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import { openRequestStore, type RequestStore } from './requestStore.ts'

/** Null for the moment that the host needs to open the secrets. Whatever ends the page saves first. */
export function useRequestStore(userId: Id, workspaceId: Id): RequestStore | null {
  const [store, setStore] = useState<RequestStore | null>(null)

  useEffect(() => {
    const life = new AbortController()
    const { signal } = life
    void openRequestStore(userId, workspaceId).then((opened) => {
      if (signal.aborted) return
      opened.flush()
      document.addEventListener('visibilitychange', opened.flush, { signal })
      window.addEventListener('beforeunload', opened.flush, { signal })
      window.addEventListener('pagehide', opened.flush, { signal })
      signal.addEventListener('abort', opened.flush)
      setStore(opened)
    })
    return () => life.abort()
  }, [userId, workspaceId])

  return store
}
