import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { nextPaint } from '../display/nextPaint.ts'
import { isPartlyInSight, scrollBoxTo } from '../display/scrollBoxTo.ts'
import { hasSearchTerms } from '../display/searchTerms.ts'
import { isComposing } from '../keyboard/isComposing.ts'
import { focusFirstOf } from '../keyboard/listKeys.ts'

const KEYS = ['ArrowDown', 'Enter']
/** Nobody expects an answer to a key after so long, such as a document that a colleague has just added. */
const PATIENCE_MS = 10_000
/** Documents before categories. A row that only opens and closes is no hit. */
const TREE_ROWS = [':not(.is-folder)', '.is-folder'].map(
  (kind) => `.app-tree-row${kind} > .app-tree-main:not([aria-expanded])`,
)
const MOVES = ['wheel', 'touchmove', 'pointerdown', 'keydown']

/**
 * For the element in which a tree scrolls, beside its search field. ↓ in the field goes to the first
 * hit, and Enter opens it. That is the row of just the searched title, wherever it stands, and such a
 * row is brought into sight; other results are shown from the top. `hits` selects what is found where
 * that is no tree, the best first.
 */
export function useSearchedTree(
  searched: string,
  hits: readonly string[] = TREE_ROWS,
): RefObject<HTMLDivElement | null> {
  const box = useRef<HTMLDivElement>(null)
  const rowsOf = (tree: HTMLElement) =>
    hits.flatMap((selector) => [...tree.querySelectorAll<HTMLElement>(selector)])
  useHitInSight(box, searched, rowsOf)
  useSearchKeys(box, searched, rowsOf)
  return box
}

type RowsOf = (tree: HTMLElement) => readonly HTMLElement[]

/**
 * What the backend finds later may push rows away. The one where the user is keeps its place; until
 * there is such a row, the hit is followed.
 */
function useHitInSight(box: RefObject<HTMLElement | null>, searched: string, rowsOf: RowsOf): void {
  const isSearching = hasSearchTerms(searched)
  const isLeftToUser = useRef(true)
  // While the new rows are drawn, the old ones are still there.
  const seat = isSearching ? seatIn(box.current, isLeftToUser.current) : null
  useLayoutEffect(() => {
    if (box.current) box.current.scrollTop = 0
    isLeftToUser.current = !hasSearchTerms(searched)
  }, [box, searched])

  const follow = useEffectEvent((from: Seat | null) => {
    const tree = box.current
    if (!tree) return
    const row = ownRowIn(tree, isLeftToUser.current)
    if (from && row && titleOf(row) === from.title) {
      tree.scrollTop += row.getBoundingClientRect().top - from.top
    } else if (!isLeftToUser.current) {
      const hit = row ?? rowsTitled(searched, rowsOf(tree))[0]
      if (hit) scrollBoxTo(tree, hit)
    }
  })
  useLayoutEffect(() => {
    if (!isSearching) return
    // By then a row that was built anew has the focus back.
    queueMicrotask(() => follow(seat))
    // Only what has been painted has its true height.
    void nextPaint().then(() => follow(seat))
  })

  useEffect(() => {
    const tree = box.current
    const leaveToUser = () => {
      isLeftToUser.current = true
    }
    for (const name of MOVES) tree?.addEventListener(name, leaveToUser, { passive: true })
    return () => {
      for (const name of MOVES) tree?.removeEventListener(name, leaveToUser)
    }
  }, [box])
}

interface Seat {
  readonly title: string
  readonly top: number
}

/** Where the user's own row stands in the window, if it is in sight: what is above the tree grows, too. */
function seatIn(tree: HTMLElement | null, isLeftToUser: boolean): Seat | null {
  const row = tree && ownRowIn(tree, isLeftToUser)
  if (!row || !isPartlyInSight(tree, row)) return null
  return { title: titleOf(row), top: row.getBoundingClientRect().top }
}

/** The row with the focus. Who has moved in the tree and gone on elsewhere has left the current one. */
function ownRowIn(tree: HTMLElement, isLeftToUser: boolean): Element | null {
  const { activeElement } = document
  if (tree.contains(activeElement)) return activeElement
  return isLeftToUser ? tree.querySelector('[aria-current]') : null
}

interface PressedKey {
  readonly key: string
  readonly field: HTMLInputElement
  readonly text: string
  readonly time: number
}

function useSearchKeys(box: RefObject<HTMLElement | null>, searched: string, rowsOf: RowsOf): void {
  /** Until there is a hit: the tree follows the typing with a delay. */
  const pressed = useRef<PressedKey>(null)

  const goToFirstHit = useEffectEvent(() => {
    if (!pressed.current || !box.current) return
    const { key, field, text, time } = pressed.current
    const hasGoneOn = document.activeElement !== field || field.value !== text
    if (hasGoneOn || performance.now() - time > PATIENCE_MS) pressed.current = null
    else if (text === searched) {
      const rows = rowsOf(box.current)
      const hit = focusFirstOf([...rowsTitled(searched, rows), ...rows])
      if (hit) pressed.current = null
      if (key === 'Enter') hit?.click()
    }
  })
  useEffect(() => goToFirstHit())

  useEffect(() => {
    const region = box.current?.parentElement
    const handleKey = (event: KeyboardEvent) => {
      const field = event.target
      if (!(field instanceof HTMLInputElement) || field.type !== 'search') return
      pressed.current = null
      if (!KEYS.includes(event.key) || isComposing(event) || !hasSearchTerms(field.value)) return
      event.preventDefault()
      pressed.current = { key: event.key, field, text: field.value, time: performance.now() }
      goToFirstHit()
    }
    region?.addEventListener('keydown', handleKey)
    return () => region?.removeEventListener('keydown', handleKey)
  }, [box])
}

function rowsTitled(text: string, rows: readonly HTMLElement[]): readonly HTMLElement[] {
  const title = comparable(text)
  return rows.filter((row) => comparable(titleOf(row)) === title)
}

function titleOf(row: Element): string {
  return row.querySelector('.app-tree-title')?.textContent ?? ''
}

function comparable(title: string): string {
  return title.trim().toLowerCase()
}
