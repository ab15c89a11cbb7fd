import { type CSSProperties, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { useIsPrinting } from '../../core/display/useIsPrinting.ts'
import { scrollerOf } from '../pane/paneOf.ts'
import { fieldValuesOf } from './fieldValues.ts'
import type { PlacedRow } from './visibleRows.ts'

/** How far out of sight rows are drawn, in heights of what scrolls them: nobody scrolls so far in a frame. */
const MARGIN = '300%'

interface RowBlockProps {
  readonly rows: readonly PlacedRow[]
  readonly isDrawnAtOnce: boolean
  /** `place`: among these rows. */
  readonly children: (row: PlacedRow, place: number) => ReactNode
}

/**
 * Some rows of a table that is read. They are drawn once the reader comes near, and stay, so that a
 * selection does too. Until then their text stands for them: the search of a browser finds it.
 */
export function RowBlock({ rows, isDrawnAtOnce, children }: RowBlockProps) {
  const [isDrawn, setDrawn] = useState(isDrawnAtOnce)
  const isPrinting = useIsPrinting()
  const block = useRef<HTMLTableSectionElement>(null)
  useLayoutEffect(() => {
    if (isDrawn || !block.current) return
    const observer = new IntersectionObserver(
      (entries) => entries.some(({ isIntersecting }) => isIntersecting) && setDrawn(true),
      { root: scrollerOf(block.current), rootMargin: MARGIN },
    )
    observer.observe(block.current)
    return () => observer.disconnect()
  }, [isDrawn])

  return isDrawn || isPrinting ? (
    <tbody>{rows.map(children)}</tbody>
  ) : (
    <tbody
      ref={block}
      className="docs-rows-ahead"
      style={{ '--rows': rows.length } as CSSProperties}
    >
      <tr>
        <td>{rows.map(textOf).join('\n')}</td>
      </tr>
    </tbody>
  )
}

function textOf({ row }: PlacedRow): string {
  const { name, desc } = fieldValuesOf(row)
  return `${name} ${desc}`
}
