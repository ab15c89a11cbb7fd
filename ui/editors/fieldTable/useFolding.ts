import { useCallback, useState } from 'react'
import type { TreeRow } from '../../model/rowTree.ts'
import { unfoldAroundNewRows } from './visibleRows.ts'

export interface Folding {
  readonly foldedIds: ReadonlySet<string>
  readonly toggle: (id: string) => void
}

/** Which branches of a table are folded; a new row opens those above it. `rows` must be memoised. */
export function useFolding(rows: readonly TreeRow[]): Folding {
  const [foldedIds, setFoldedIds] = useState<ReadonlySet<string>>(new Set())
  // Only followed while something is folded: that costs the table a second pass at every key.
  const [knownRows, setKnownRows] = useState<readonly TreeRow[] | null>(null)
  const rowsToKnow = foldedIds.size > 0 ? rows : null
  if (knownRows !== rowsToKnow) {
    setKnownRows(rowsToKnow)
    if (knownRows && rowsToKnow) setFoldedIds(unfoldAroundNewRows(foldedIds, knownRows, rows))
  }

  const toggle = useCallback((id: string) => {
    setFoldedIds((current) => {
      const ids = new Set(current)
      if (!ids.delete(id)) ids.add(id)
      return ids
    })
  }, [])
  return { foldedIds, toggle }
}
