import { useCallback, useLayoutEffect, useRef } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { ReadingSource } from './readingSource.ts'

interface EarlyRead {
  readonly sourceKey: string
  readonly id: Id
  readonly begunAt: number
  readonly run: AbortController
  readonly answer: ReturnType<ReadingSource['readDocument']>
}

/** Who holds the button longer reads once more when it comes up. */
const LONGEST_PRESS_MS = 2000

/**
 * Lets a read `begin` when the button goes down on a document, so that it travels while the press lasts. The read of
 * the given `source` that follows takes it over. Never before a press: a read counts as a visit.
 */
export function useEarlyRead(source: ReadingSource) {
  const present = useRef(source)
  useLayoutEffect(() => {
    present.current = source
  })
  const early = useRef<EarlyRead>(null)

  const begin = useCallback((id: Id) => {
    early.current?.run.abort()
    const run = new AbortController()
    const answer = present.current.readDocument(id, run.signal)
    // Whoever takes it over hears of the failure.
    answer.catch(() => {})
    early.current = { sourceKey: present.current.key, id, begunAt: performance.now(), run, answer }
  }, [])

  const readDocument: ReadingSource['readDocument'] = (id, signal) => {
    const begun = early.current
    early.current = null
    const isThis =
      begun?.id === id &&
      begun.sourceKey === source.key &&
      performance.now() - begun.begunAt < LONGEST_PRESS_MS
    if (!isThis) return source.readDocument(id, signal)
    signal.addEventListener('abort', () => begun.run.abort())
    return begun.answer
  }
  return { source: { ...source, readDocument }, begin }
}
