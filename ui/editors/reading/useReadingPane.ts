import { useEffect, useRef, useState } from 'react'
import type {
  CategoryPreview,
  PublishedDocumentDetail,
  VersionComparison,
} from '../../../contract/api/published.ts'
import { type Loaded, useLoaded } from '../../core/state/useLoaded.ts'
import type { ReadingSelection, ReadingSource } from './readingSource.ts'

export interface OpenReading {
  readonly selection: ReadingSelection
  /** Names source and selection together; null while nothing is chosen. */
  readonly key: string | null
  /** Something else is chosen by now, and takes this place once it has been read. */
  readonly isNextAwaited?: boolean
  readonly document: Loaded<PublishedDocumentDetail | null>
  readonly category: Loaded<CategoryPreview | null>
  /** The versions of the open document; null until they are asked for. */
  readonly comparison: Loaded<VersionComparison | null> | null
  readonly openComparison: () => void
  readonly closeComparison: () => void
}

/** What the selection shows. A new `refreshKey` reads it again, quietly. */
export function useReadingPane(
  source: ReadingSource,
  selection: ReadingSelection,
  refreshKey: string | number,
): OpenReading {
  const chosen = selection.kind === 'document' ? selection : null
  const node = selection.kind === 'category' ? selection.node : null
  const documentKey = chosen && `${source.key} document ${chosen.id}`
  const categoryKey = node && `${source.key} category ${node.key}`

  const document = useQuietlyRefreshed(
    documentKey,
    `${refreshKey} ${chosen?.sourceVersionId}`,
    async (signal) => chosen && source.readDocument(chosen.id, signal),
  )
  const category = useQuietlyRefreshed(
    categoryKey,
    refreshKey,
    async (signal) => node && source.readCategory(node, signal),
  )

  // Each opening has a key of its own, so that it never begins with the answer to the one before.
  const [opening, setOpening] = useState({ of: null as string | null, count: 0 })
  const closeComparison = () => setOpening(({ count }) => ({ of: null, count }))
  if (opening.of !== null && opening.of !== documentKey) closeComparison()
  const comparison = useLoaded(
    opening.of && `${opening.of} ${opening.count}`,
    async (signal) => chosen && source.readVersions(chosen.id, signal),
    null,
  )

  return {
    selection,
    key: documentKey ?? categoryKey,
    document,
    category,
    comparison: opening.of === null ? null : comparison,
    openComparison: () => setOpening(({ count }) => ({ of: documentKey, count: count + 1 })),
    closeComparison,
  }
}

/** Read again when `stamp` changes; an answer that says the same leaves the shown one in place. */
function useQuietlyRefreshed<Value>(
  key: string | null,
  stamp: string | number,
  read: (signal: AbortSignal) => Promise<Value | null>,
): Loaded<Value | null> {
  const loaded: Loaded<Value | null> = useLoaded(
    key,
    async (signal) => {
      const answer = await read(signal)
      return JSON.stringify(answer) === JSON.stringify(loaded.value) ? loaded.value : answer
    },
    null,
  )
  const { reload } = loaded
  const last = useRef({ key, stamp })
  useEffect(() => {
    if (key !== null && key === last.current.key && stamp !== last.current.stamp) reload()
    last.current = { key, stamp }
  }, [key, stamp, reload])
  return loaded
}
