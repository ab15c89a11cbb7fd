import { useEffect, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { searchDocuments } from '../../core/api/documents.ts'
import { hasSearchTerms } from '../../core/display/searchTerms.ts'
import { useSecondTry } from '../../core/state/useSecondTry.ts'
import type { ContentSearch, SearchHits } from './search.ts'

const PAUSE_MS = 250
/** The last syllable of a Korean word stays open for good, so only a longer pause says that it is whole. */
const COMPOSING_PAUSE_MS = 800

const NO_HITS: SearchHits = new Map()
const IDLE: ContentSearch = { status: 'idle', hits: NO_HITS }
const PENDING: ContentSearch = { status: 'pending', hits: NO_HITS }
const FAILED: ContentSearch = { status: 'failed', hits: NO_HITS }

interface Answer {
  readonly query: string
  readonly result: ContentSearch
  /** It failed, and is asked for again without a sign. */
  readonly isRepeated: boolean
}

/** Asks the backend which documents hold the text, once typing pauses. */
export function useContentSearch(
  workspaceId: Id,
  query: string,
  isComposing: boolean,
): ContentSearch {
  const [answer, setAnswer] = useState<Answer | null>(null)
  if (answer && answer.query !== query) setAnswer(null)
  const isSearched = hasSearchTerms(query)
  const isAwaited = isSearched && (answer === null || answer.isRepeated)
  useSecondTry(answer?.result === FAILED, () =>
    setAnswer((failed) => failed && { ...failed, isRepeated: true }),
  )

  useEffect(() => {
    if (!isAwaited) return
    const asking = new AbortController()
    const timer = setTimeout(
      async () => {
        const result = await ask(workspaceId, query, asking.signal)
        if (!asking.signal.aborted) setAnswer({ query, result, isRepeated: false })
      },
      isComposing ? COMPOSING_PAUSE_MS : PAUSE_MS,
    )
    return () => {
      clearTimeout(timer)
      asking.abort()
    }
  }, [workspaceId, query, isComposing, isAwaited])

  return answer?.result ?? (isSearched ? PENDING : IDLE)
}

async function ask(workspaceId: Id, query: string, signal: AbortSignal): Promise<ContentSearch> {
  try {
    const hits = await searchDocuments(workspaceId, query, { fresh: true, signal })
    return { status: 'answered', hits: new Map(hits.map((hit) => [hit.documentId, hit.matchedIn])) }
  } catch {
    return FAILED
  }
}
