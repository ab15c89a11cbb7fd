import {
  type FocusEvent,
  type KeyboardEvent,
  type PointerEvent,
  useId,
  useMemo,
  useState,
} from 'react'
import { isComposing } from '../../core/keyboard/isComposing.ts'
import { rowOf, tabThroughRow } from './rowControls.ts'

type OnEnter = (rowId: string, column: string) => void

/** The next row up or down whose cell in this column takes the focus. */
export type RowBeside = (rowId: string, column: string, step: 1 | -1) => string | undefined

/** The keyboard of one editable table. Its functions never change their identity. */
export interface TableKeys {
  /** The row that was worked in last: Tab comes back to it, so it has to be drawn. */
  readonly currentId: string
  /**
   * For the element around the cells: the arrows go up and down a column, and Enter asks for a row
   * after the current one. A table that leaves out rows says which one is next.
   */
  readonly frame: (
    onEnter: OnEnter,
    rowBeside?: RowBeside,
  ) => {
    readonly 'data-keyboard-group': string
    readonly onKeyDown: (event: KeyboardEvent<HTMLElement>) => void
    readonly onFocus: (event: FocusEvent) => void
    readonly onPointerDown: (event: PointerEvent) => void
  }
  /** Focuses a cell as soon as it is drawn, and once. */
  readonly focusCell: (rowId: string, column: string) => void
}

export function useTableKeys(): TableKeys {
  // Row ids repeat from table to table, and several pages are mounted at once.
  const group = useId()
  const [currentId, setCurrentId] = useState('')
  const steady = useMemo(() => {
    const focusCell = (rowId: string, column: string) => {
      setCurrentId(rowId)
      focusWhenDrawn(
        `[data-keyboard-group="${group}"] [data-keyboard-row=${JSON.stringify(rowId)}]${inColumn(column)}`,
      )
    }
    const follow = ({ target }: FocusEvent | PointerEvent) => {
      const rowId = rowOf(target)?.dataset.rowId
      if (rowId) setCurrentId(rowId)
    }
    const frame: TableKeys['frame'] = (onEnter, rowBeside) => ({
      'data-keyboard-group': group,
      onFocus: follow,
      // A row that is dragged must not go, and not every browser gives a pressed button the focus. Any
      // other press may be a finger that only scrolls.
      onPointerDown(event) {
        const isDragged =
          event.target instanceof Element && event.target.closest('[draggable="true"]')
        if (isDragged) follow(event)
      },
      onKeyDown(event) {
        tabThroughRow(event)
        const { target: control, metaKey, ctrlKey, altKey } = event
        if (!(control instanceof HTMLElement) || isComposing(event)) return
        const { keyboardRow: rowId, keyboardColumn: column } = control.dataset
        if (!rowId || !column || metaKey || ctrlKey || altKey) return
        if (event.key === 'Enter' && !event.shiftKey) {
          event.preventDefault()
          onEnter(rowId, column)
        } else if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
          event.preventDefault()
          const step = event.key === 'ArrowUp' ? -1 : 1
          const next = rowBeside
            ? rowBeside(rowId, column, step)
            : cellBeside(event.currentTarget, control, step)?.dataset.keyboardRow
          if (next) focusCell(next, column)
        }
      },
    })
    return { frame, focusCell }
  }, [group])
  return { currentId, ...steady }
}

/** For the control of a cell. */
export function cellAt(rowId: string, column: string) {
  return { 'data-keyboard-row': rowId, 'data-keyboard-column': column }
}

function cellBeside(table: HTMLElement, cell: HTMLElement, step: 1 | -1): HTMLElement | undefined {
  const column = cell.dataset.keyboardColumn ?? ''
  const cells = [...table.querySelectorAll<HTMLElement>(inColumn(column))]
  return cells[cells.indexOf(cell) + step]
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
  const isText = cell instanceof HTMLInputElement && cell.type === 'text'
  if (isText || cell instanceof HTMLTextAreaElement) {
    cell.setSelectionRange(cell.value.length, cell.value.length)
  }
}
