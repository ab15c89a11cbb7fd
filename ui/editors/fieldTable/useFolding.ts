import { useState } from 'react'
import { useToggledIds } from '../../core/state/useToggledIds.ts'
import type { TreeRow } from '../../model/rowTree.ts'
import { unfoldAroundNewRows } from './visibleRows.ts'

export interface Folding {
  readonly foldedIds: ReadonlySet<string>
  readonly toggle: (id: string) => void
}

/** Which branches of a table are folded; a new row opens those above it. `rows` must be memoised. */
export function useFolding(rows: readonly TreeRow[]): Folding {
  const [foldedIds, toggle, setFoldedIds] = useToggledIds()
  // Only followed while something is folded: that costs the table a second pass at every key.
  const [knownRows, setKnownRows] = useState<readonly TreeRow[] | null>(null)
  const rowsToKnow = foldedIds.size > 0 ? rows : null
  if (knownRows !== rowsToKnow) {
    setKnownRows(rowsToKnow)
    if (knownRows && rowsToKnow) setFoldedIds(unfoldAroundNewRows(foldedIds, knownRows, rows))
  }
  return { foldedIds, toggle }
}
