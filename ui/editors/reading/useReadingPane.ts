import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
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
  /** The versions of the document on screen; null until they are asked for. */
  readonly comparison: Loaded<VersionComparison | null> | null
  /** The `key` of that document, which may have stayed on screen while another one is awaited. */
  readonly comparedKey: string | null
  /** Grows with each time that they are asked for. */
  readonly comparisonCount: number
  readonly openComparison: () => void
  readonly closeComparison: () => void
}

interface Opening {
  /** With what was chosen at that moment: another choice closes the versions. */
  readonly of: { readonly id: Id; readonly key: string; readonly chosenKey: string | null } | null
  readonly count: number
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
  const key = documentKey ?? categoryKey
  const presentKey = useRef(key)
  useLayoutEffect(() => {
    presentKey.current = key
  })
  const [opening, setOpening] = useState<Opening>({ of: null, count: 0 })
  const { of: compared, count } = opening
  const closeComparison = () => setOpening((now) => ({ ...now, of: null }))
  if (compared && compared.chosenKey !== key) closeComparison()
  const comparison = useLoaded(
    compared && `${compared.key} ${count}`,
    async (signal) => compared && source.readVersions(compared.id, signal),
    null,
  )
  const openComparison = () => {
    if (!chosen || documentKey === null) return
    const of = { id: chosen.id, key: documentKey, chosenKey: presentKey.current }
    setOpening((now) => ({ of, count: now.count + 1 }))
  }

  return {
    selection,
    key,
    document,
    category,
    comparison: compared && comparison,
    comparedKey: compared?.key ?? null,
    comparisonCount: count,
    openComparison,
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
