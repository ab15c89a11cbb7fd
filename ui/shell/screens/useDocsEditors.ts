import { type Owned, useOwnedState } from '../../core/state/useOwnedState.ts'
import type { ReadableState } from '../../core/state/useReadableState.ts'
import { type DocsEditors, hasUnsavedWork, NO_DOCS_EDITORS } from './docsEditors.ts'

export type OwnedDocsEditors = Owned<DocsEditors>

export const NO_OWNED_DOCS_EDITORS: OwnedDocsEditors = { owner: null, value: NO_DOCS_EDITORS }

/** The documents pages of one user and workspace. */
export function useDocsEditors(
  pages: ReadableState<OwnedDocsEditors>,
  owner: string | null,
): ReadableState<DocsEditors> {
  return useOwnedState(pages, owner, NO_DOCS_EDITORS, ({ lastNumber }) => ({
    ...NO_DOCS_EDITORS,
    // No new page takes the identity of a dropped one.
    lastNumber,
  }))
}

export function hasUnsavedPages(pages: OwnedDocsEditors): boolean {
  return hasUnsavedWork(pages.value)
}
