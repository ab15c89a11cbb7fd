import { useEffect } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { listenToWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { readCurrentUser, subscribeCurrentUser } from '../../core/session/currentUser.ts'
import { keepUnsentText, readUnsentText, useUnsentText } from '../../core/state/unsentTexts.ts'
import { loadPendingReviewLists } from '../queue/usePendingReviews.ts'

/** What ends the watch over each reason that was put aside. */
const watches = new Map<string, () => void>()

/** The reason of a rejection that was not sent yet. Put aside, it goes once its request no longer waits. */
export function useUnsentReason(entryKey: string) {
  const workspaceId = useScreenContext().workspace.id
  const about = `review-reason:${workspaceId}:${entryKey}`
  useEffect(() => {
    watches.get(about)?.()
    return () => void watches.set(about, watchReason(about, workspaceId, entryKey))
  }, [about, workspaceId, entryKey])
  return useUnsentText(about)
}

/** Goes on under every menu: signing out and closing the window ask about each text that is kept. */
function watchReason(about: string, workspaceId: Id, entryKey: string): () => void {
  const watch = new AbortController()
  const { signal } = watch
  const end = () => watch.abort()
  const check = async () => {
    if (!readUnsentText(about)) return end()
    // Read anew: the list on a screen may be older than the request.
    const waiting = await loadPendingReviewLists(workspaceId, signal)
    if (signal.aborted || waiting.some(({ key }) => key === entryKey)) return
    keepUnsentText(about, '')
    end()
  }
  // Without an answer the reason stays.
  const tryCheck = () => void check().catch(() => {})
  signal.addEventListener('abort', listenToWorkspaceNews(workspaceId, 'review', tryCheck))
  // Nothing is heard between two sessions.
  const onUserChange = () => readCurrentUser() && tryCheck()
  signal.addEventListener('abort', subscribeCurrentUser(onUserChange))
  tryCheck()
  return end
}
