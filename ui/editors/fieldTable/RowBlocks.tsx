import { type CSSProperties, type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react'
import { useDrawnNearby } from './useDrawnNearby.ts'

/** More than a window full. */
const BLOCK_ROWS = 50

interface RowBlocksProps<Row> {
  readonly rows: readonly Row[]
  /** What the search of a browser finds of a row that is not drawn yet. */
  readonly textOf: (row: Row) => string
  readonly children: (row: Row, place: number) => ReactNode
}

/** The bodies of a table that is read, which may be long: they are drawn once the reader comes near. */
export function RowBlocks<Row>({ rows, textOf, children }: RowBlocksProps<Row>) {
  const top = useRef<HTMLTableSectionElement>(null)
  const blocks = Array.from({ length: Math.ceil(rows.length / BLOCK_ROWS) }, (_, index) =>
    rows.slice(index * BLOCK_ROWS, (index + 1) * BLOCK_ROWS),
  )
  const isLong = blocks.length > 1

  // Until they are drawn, rows take as much room as those at the top do on average.
  useLayoutEffect(() => {
    const body = top.current
    if (!isLong || !body) return
    const observer = new ResizeObserver(() => {
      const height = body.offsetHeight / body.rows.length
      if (height > 0) body.parentElement?.style.setProperty('--row-height', `${height}px`)
    })
    observer.observe(body)
    return () => observer.disconnect()
  }, [isLong])

  return blocks.map((block, index) => (
    <RowBlock
      // biome-ignore lint/suspicious/noArrayIndexKey: a block is its place, whatever is folded
      key={index}
      top={index === 0 ? top : undefined}
      rows={block}
      textOf={textOf}
    >
      {(row, place) => children(row, index * BLOCK_ROWS + place)}
    </RowBlock>
  ))
}

interface RowBlockProps<Row> extends RowBlocksProps<Row> {
  /** Given to the block that is always drawn. */
  readonly top: RefObject<HTMLTableSectionElement | null> | undefined
}

function RowBlock<Row>({ top, rows, textOf, children }: RowBlockProps<Row>) {
  const [block, isDrawn] = useDrawnNearby<HTMLTableSectionElement>(top !== undefined)
  return isDrawn ? (
    <tbody ref={top}>{rows.map(children)}</tbody>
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
