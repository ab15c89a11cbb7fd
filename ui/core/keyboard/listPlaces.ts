/** A list that is one stop for the Tab key, also after it was taken out of the page. */
export interface ListedItems {
  readonly list: Element
  /** Those that can take the focus, in their order. */
  readonly read: () => readonly HTMLElement[]
}

const listsOnPage = new Map<Element, ListedItems>()

/** Whoever stood at an item of the list when that went goes on at another one. */
export function keepPlacesIn(listed: ListedItems): () => void {
  listsOnPage.set(listed.list, listed)
  return () => void listsOnPage.delete(listed.list)
}

export function listAround(ancestors: readonly Element[]): ListedItems | undefined {
  return ancestors.map((ancestor) => listsOnPage.get(ancestor)).find((listed) => listed)
}

/** The change that took the element out, by itself or with what held it. */
export function removalOf(
  element: Element | null,
  changes: readonly MutationRecord[],
): MutationRecord | undefined {
  return changes.find(({ removedNodes }) =>
    [...removedNodes].some((node) => node.contains(element)),
  )
}

/** The item that follows the place where something was taken out, else the last one before it. */
export function neighbourOf(
  lost: Element | null,
  changes: readonly MutationRecord[],
  items: readonly HTMLElement[],
): HTMLElement | null {
  const removal = removalOf(lost, changes)
  if (!removal) return null
  const { previousSibling, nextSibling, target } = removal
  const before = previousSibling?.isConnected ? previousSibling : target
  return (
    items.find((one) => nextSibling?.contains(one)) ??
    items.findLast((one) => {
      const isPast = one.compareDocumentPosition(before) & Node.DOCUMENT_POSITION_FOLLOWING
      return isPast || (before !== target && before.contains(one))
    }) ??
    null
  )
}

/**
 * A screen may go with the list in it, and the next one show the same list: there the lost item
 * itself, else the nearest to it that is still listed.
 */
export function standInFor(lost: Element, { list, read }: ListedItems): HTMLElement | undefined {
  const label = list.getAttribute('aria-label')
  const next = [...listsOnPage.values()].find(
    (other) =>
      other.list.getAttribute('aria-label') === label &&
      other.list.closest('[inert], [hidden]') === null,
  )
  if (!label || !next) return undefined
  const listed = new Map(next.read().map((item) => [item.textContent, item]))
  const items = read()
  const index = items.findLastIndex(
    (item) =>
      item === lost || item.compareDocumentPosition(lost) & Node.DOCUMENT_POSITION_FOLLOWING,
  )
  const nearestFirst = [...items.slice(Math.max(index, 0)), ...items.slice(0, index).toReversed()]
  return nearestFirst.map((item) => listed.get(item.textContent)).find((item) => item)
}
