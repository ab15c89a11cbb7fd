import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import { isApiReadAccessDenied } from '../../core/http/apiError.ts'
import { useLingering } from '../../core/state/useLingering.ts'
import type { ReadingSelection, ReadingSource } from '../reading/readingSource.ts'
import { useEarlyRead } from '../reading/useEarlyRead.ts'
import { type OpenReading, useReadingPane } from '../reading/useReadingPane.ts'
import { allBranches, type Branch, findPublishedCategory } from './branches.ts'
import type { PublishedTreeView } from './publishedTreeView.ts'
import type { TreeSearch } from './useTreeSearch.ts'

export type TreeChoice =
  | { readonly kind: 'document'; readonly id: Id }
  | { readonly kind: 'category'; readonly key: string }

export interface ChoiceState {
  /** Another object after every choice, also of the same thing. */
  readonly choice: TreeChoice | null
  /** Always the same function. */
  readonly choose: (choice: TreeChoice) => void
}

/** At most one of the two; each is as the tree has it. */
interface Found<Item extends PublishedDocument> {
  readonly document: Item | null
  readonly category: Branch<Item> | null
}

export interface TreeReading<Item extends PublishedDocument = PublishedDocument>
  extends ChoiceState,
    Found<Item> {
  /** Something was chosen before there is a tree to find it in. */
  readonly isTreeAwaited: boolean
  /** For the pane beside the tree: what was chosen before, until what is chosen has been read. */
  readonly shown: Found<Item> & { readonly reading: OpenReading }
  readonly view: PublishedTreeView
}

/** What is chosen in a tree, and the reading of it. What leaves the tree is chosen no longer. */
export function useTreeReading<Item extends PublishedDocument>(
  source: ReadingSource,
  tree: readonly Branch<Item>[],
  search: TreeSearch<Item>,
  refreshKey: string | number,
): TreeReading<Item> {
  const [choice, choose] = useState<TreeChoice | null>(null)
  const open = useChosenReading({ choice, choose }, source, tree, search, refreshKey)
  if (choice && !open.document && !open.category) choose(null)
  return open
}

/** The same for a choice that is kept elsewhere, where it may wait for its tree: null until that is there. */
export function useChosenReading<Item extends PublishedDocument>(
  { choice, choose }: ChoiceState,
  source: ReadingSource,
  tree: readonly Branch<Item>[] | null,
  search: TreeSearch<Item>,
  refreshKey: string | number,
): TreeReading<Item> {
  const { document, category } = useMemo(() => findChoice(tree ?? [], choice), [tree, choice])
  const isTreeAwaited = tree === null && choice !== null
  const [retries, setRetries] = useState(0)
  const early = useEarlyRead(source)
  const reading = useReadingPane(
    early.source,
    selectionOf(document, category),
    `${refreshKey} ${retries}`,
  )
  const open = useRef<{ readonly id: Id; readonly hasFailed: boolean }>(null)
  // Before a failure is seen: a press on its row may follow at once.
  useLayoutEffect(() => {
    open.current = document && { id: document.id, hasFailed: Boolean(reading.document.failure) }
  })
  const { begin } = early
  const onPressDocument = useCallback(
    ({ id }: PublishedDocument) => {
      if (id !== open.current?.id) begin(id)
    },
    [begin],
  )
  const onSelectDocument = useCallback(
    ({ id }: PublishedDocument) => {
      if (id === open.current?.id && open.current.hasFailed) setRetries((count) => count + 1)
      choose({ kind: 'document', id })
    },
    [choose],
  )
  const onSelectCategory = useCallback(
    (key: string) => {
      // Its settings may have changed while it was open, and nothing else would tell.
      setRetries((count) => count + 1)
      choose({ kind: 'category', key })
    },
    [choose],
  )

  // Steady while an answer arrives, which is no reason to draw the tree.
  const view = useMemo(
    () => ({
      openMap: search.openMap,
      selectedCategoryKey: category?.key ?? null,
      selectedDocumentId: document?.id ?? null,
      onToggle: search.toggle,
      onSelectCategory,
      onPressDocument,
      onSelectDocument,
    }),
    [
      search.openMap,
      search.toggle,
      category,
      document,
      onSelectCategory,
      onPressDocument,
      onSelectDocument,
    ],
  )

  const chosen = { document, category, reading }
  const isNextAwaited = isTreeAwaited || isAwaited(reading)
  const former = useLingering(chosen, isNextAwaited || areFormerVersionsOpen(reading))
  const { comparison, comparedKey, comparisonCount } = reading
  const shown =
    former === chosen
      ? chosen
      : {
          ...former,
          reading: { ...former.reading, comparison, comparedKey, comparisonCount, isNextAwaited },
        }
  return { document, category, choice, choose, isTreeAwaited, shown, view }
}

/** Nobody is taken away from the versions that they look at. */
function areFormerVersionsOpen({ key, comparison, comparedKey }: OpenReading): boolean {
  return comparedKey !== null && comparedKey !== key && !isApiReadAccessDenied(comparison?.failure)
}

function isAwaited({ selection, document, category }: OpenReading): boolean {
  if (selection.kind === 'nothing') return false
  const { isLoaded, failure } = selection.kind === 'document' ? document : category
  return !isLoaded && failure === null
}

export function findChoice<Item extends PublishedDocument>(
  tree: readonly Branch<Item>[],
  choice: TreeChoice | null,
): Found<Item> {
  if (choice?.kind !== 'document') {
    return { document: null, category: choice && findPublishedCategory(tree, choice.key) }
  }
  const documents = allBranches(tree).flatMap((branch) => branch.documents)
  return { document: documents.find(({ id }) => id === choice.id) ?? null, category: null }
}

function selectionOf(document: PublishedDocument | null, node: Branch | null): ReadingSelection {
  if (document)
    return { kind: 'document', id: document.id, sourceVersionId: document.sourceVersionId }
  return node ? { kind: 'category', node } : { kind: 'nothing' }
}
