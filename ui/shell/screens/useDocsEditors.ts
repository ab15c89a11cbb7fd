import { useCallback, useEffect, useMemo } from 'react'
import type { ReadableState } from '../useReadableState.ts'
import { type DocsEditors, hasUnsavedWork, NO_DOCS_EDITORS } from './docsEditors.ts'

/** The documents pages together with the user and workspace they belong to. */
export interface OwnedDocsEditors {
  readonly owner: string | null
  readonly editors: DocsEditors
}

export const NO_OWNED_DOCS_EDITORS: OwnedDocsEditors = { owner: null, editors: NO_DOCS_EDITORS }

/** The documents pages of one user and workspace; pages of others are never shown and soon dropped. */
export function useDocsEditors(
  state: ReadableState<OwnedDocsEditors>,
  owner: string | null,
): ReadableState<DocsEditors> {
  const { value, read, update } = state

  useEffect(() => {
    update((current) =>
      current.owner === owner ? current : { owner, editors: editorsOf(current, owner) },
    )
  }, [owner, update])

  const readOwn = useCallback(() => editorsOf(read(), owner), [read, owner])
  const updateOwn = useCallback(
    (change: (editors: DocsEditors) => DocsEditors) =>
      update((current) => ({ owner, editors: change(editorsOf(current, owner)) })),
    [update, owner],
  )
  const own = editorsOf(value, owner)
  return useMemo(
    () => ({ value: own, read: readOwn, update: updateOwn }),
    [own, readOwn, updateOwn],
  )
}

export function hasUnsavedPages(state: OwnedDocsEditors): boolean {
  return hasUnsavedWork(state.editors)
}

function editorsOf(state: OwnedDocsEditors, owner: string | null): DocsEditors {
  if (state.owner === owner) return state.editors
  // Page numbers go on, so that no new page takes the identity of a dropped one.
  return state.editors.lastNumber === 0
    ? NO_DOCS_EDITORS
    : { ...NO_DOCS_EDITORS, lastNumber: state.editors.lastNumber }
}
