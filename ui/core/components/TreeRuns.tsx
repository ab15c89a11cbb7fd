import { type CSSProperties, type ReactNode, useMemo } from 'react'
import './Tree.css'

interface TreeRunsProps<Item> {
  readonly items: readonly Item[]
  /** The `TreeRow`s of a run, which stays the same array for as long as `items` does. */
  readonly children: (run: readonly Item[]) => ReactNode
}

const RUN_LENGTH = 50

/** Of a long tree the browser skips each run out of sight; watching every row would cost each frame. */
export function TreeRuns<Item>({ items, children }: TreeRunsProps<Item>) {
  const runs = useMemo(() => runsOf(items), [items])
  return runs.map((run, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a run is nothing but its place
    <div key={place} className="app-tree-run" style={{ '--rows': run.length } as CSSProperties}>
      {children(run)}
    </div>
  ))
}

function runsOf<Item>(items: readonly Item[]): readonly (readonly Item[])[] {
  return Array.from({ length: Math.ceil(items.length / RUN_LENGTH) }, (_, place) =>
    items.slice(place * RUN_LENGTH, (place + 1) * RUN_LENGTH),
  )
}
