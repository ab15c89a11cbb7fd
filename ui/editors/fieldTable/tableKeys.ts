import { type KeyboardEvent, useId, useMemo } from 'react'
import { isComposing } from '../../core/keyboard/isComposing.ts'

/** The keyboard of one editable table. It never changes its identity. */
export interface TableKeys {
  /**
   * For the element around the cells: the arrows go up and down a column, and Enter asks for a row
   * after the current one.
   */
  readonly frame: (onEnter: (rowId: string, column: string) => void) => {
    readonly 'data-keyboard-group': string
    readonly onKeyDown: (event: KeyboardEvent<HTMLElement>) => void
  }
  /** Focuses a cell of a row that was just added, as soon as it is drawn, and once. */
  readonly focusCell: (rowId: string, column: string) => void
}

export function useTableKeys(): TableKeys {
  // Row ids repeat from table to table, and several pages are mounted at once.
  const group = useId()
  return useMemo(
    () => ({
      frame: (onEnter) => ({
        'data-keyboard-group': group,
        onKeyDown: (event) => handleKey(event, onEnter),
      }),
      focusCell: (rowId, column) =>
        focusWhenDrawn(
          `[data-keyboard-group="${group}"] [data-keyboard-row=${JSON.stringify(rowId)}]${inColumn(column)}`,
        ),
    }),
    [group],
  )
}

/** For the control of a cell. */
export function cellAt(rowId: string, column: string) {
  return { 'data-keyboard-row': rowId, 'data-keyboard-column': column }
}

function handleKey(
  event: KeyboardEvent<HTMLElement>,
  onEnter: (rowId: string, column: string) => void,
): void {
  const cell = event.target
  if (!(cell instanceof HTMLElement) || isComposing(event)) return
  const { keyboardRow: rowId, keyboardColumn: column } = cell.dataset
  if (!rowId || !column || event.metaKey || event.ctrlKey || event.altKey) return

  if (event.key === 'Enter' && !event.shiftKey) {
    event.preventDefault()
    onEnter(rowId, column)
  } else if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
    event.preventDefault()
    const cells = [...event.currentTarget.querySelectorAll<HTMLElement>(inColumn(column))]
    const next = cells[cells.indexOf(cell) + (event.key === 'ArrowUp' ? -1 : 1)]
    if (next) focusAtEnd(next)
  }
}

function inColumn(column: string): string {
  return `[data-keyboard-column="${column}"]:not(:disabled)`
}

/** Long enough for a folded table to open, which takes no focus until then. */
const FRAMES_TO_WAIT = 30

/** Gives up when the user has gone elsewhere: it must never take the focus from what is typed. */
export function focusWhenDrawn(selector: string): void {
  const origin = document.activeElement
  const attempt = (framesLeft: number) => {
    const hasMovedOn = document.activeElement !== origin && document.activeElement !== document.body
    if (hasMovedOn) return
    const cell = document.querySelector<HTMLElement>(selector)
    if (cell) focusAtEnd(cell)
    if (cell !== document.activeElement && framesLeft > 0) {
      requestAnimationFrame(() => attempt(framesLeft - 1))
    }
  }
  // Not a frame later: the next key may come before it.
  queueMicrotask(() => attempt(FRAMES_TO_WAIT))
}

function focusAtEnd(cell: HTMLElement): void {
  cell.focus()
  if (cell instanceof HTMLInputElement && cell.type === 'text') {
    cell.setSelectionRange(cell.value.length, cell.value.length)
  }
}
