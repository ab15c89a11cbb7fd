import { useCallback, useLayoutEffect, useRef } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { ReadingSource } from './readingSource.ts'

interface EarlyRead {
  readonly sourceKey: string
  readonly id: Id
  readonly run: AbortController
  readonly answer: ReturnType<ReadingSource['readDocument']>
}

/**
 * Lets the press that chooses a document `begin` its read, which then travels while the press is
 * drawn. The next read of the given `source` takes it over. Never before the press: a read counts
 * as a visit.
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
    early.current = { sourceKey: present.current.key, id, run, answer }
  }, [])

  const readDocument: ReadingSource['readDocument'] = (id, signal) => {
    const begun = early.current
    early.current = null
    if (begun?.id !== id || begun.sourceKey !== source.key) {
      begun?.run.abort()
      return source.readDocument(id, signal)
    }
    signal.addEventListener('abort', () => begun.run.abort())
    return begun.answer
  }
  return { source: { ...source, readDocument }, begin }
}
