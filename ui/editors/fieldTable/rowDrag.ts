import { type ComponentProps, type DragEvent, useRef, useState } from 'react'
import type { DropSide } from '../../model/rowTree.ts'
import { rowOf } from './rowControls.ts'

export interface RowMove {
  readonly movingId: string
  readonly targetId: string
  readonly side: DropSide
}

interface RowDragRules {
  /** Any other row of the table, where not given. */
  readonly accepts?: (move: RowMove) => boolean
  readonly onMove: (move: RowMove) => void
}

export interface RowDrag {
  /** For the element around the rows. Each row carries `data-row-id` and holds a `DragHandle`. */
  readonly frame: Pick<
    ComponentProps<'section'>,
    'onDragStart' | 'onDragEnter' | 'onDragOver' | 'onDragLeave' | 'onDrop' | 'onDragEnd'
  >
  /** The class that draws the drop line at this row. */
  readonly dropClassOf: (rowId: string) => string | undefined
}

/** Reordering the rows of one table; it knows nothing of rows that are dragged in another. */
export function useRowDrag({ accepts = () => true, onMove }: RowDragRules): RowDrag {
  const movingId = useRef<string>(null)
  const [aim, setAim] = useState<RowMove | null>(null)

  function moveAt(event: DragEvent): RowMove | null {
    const row = rowOf(event.target)
    const targetId = row?.dataset.rowId
    if (!row || !targetId || !movingId.current || targetId === movingId.current) return null
    const { top, height } = row.getBoundingClientRect()
    const side = event.clientY < top + height / 2 ? 'before' : 'after'
    const move: RowMove = { movingId: movingId.current, targetId, side }
    return accepts(move) ? move : null
  }

  function follow(event: DragEvent) {
    if (!movingId.current) return
    const move = moveAt(event)
    if (move?.targetId !== aim?.targetId || move?.side !== aim?.side) setAim(move)
    // Everywhere: the browser may judge a drop by its answer for the place where the pointer was before.
    event.preventDefault()
    event.dataTransfer.dropEffect = 'move'
  }

  function end() {
    movingId.current = null
    setAim(null)
  }

  return {
    dropClassOf: (rowId) => (aim?.targetId === rowId ? `spec-field-drop-${aim.side}` : undefined),
    frame: {
      onDragStart(event) {
        // Text that is selected in a cell can be dragged too.
        const isHandle = event.target instanceof HTMLElement && event.target.draggable
        movingId.current = (isHandle && rowOf(event.target)?.dataset.rowId) || null
        if (!movingId.current) return
        event.dataTransfer.effectAllowed = 'move'
        // Not as plain text, which a drop on any text field would write into it.
        event.dataTransfer.setData('application/x-quorvane-row', movingId.current)
      },
      onDragEnter: follow,
      onDragOver: follow,
      onDragLeave({ currentTarget, relatedTarget }) {
        if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) setAim(null)
      },
      onDrop(event) {
        const move = moveAt(event)
        end()
        if (!move) return
        event.preventDefault()
        onMove(move)
      },
      onDragEnd: end,
    },
  }
}
