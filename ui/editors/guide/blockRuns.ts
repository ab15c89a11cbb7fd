import { align } from '../comparison/alignment.ts'
import type { TextBlock } from './blocks.ts'
import { storedSectionOf } from './writeBlocks.ts'

/**
 * The blocks of a guide in runs, so that React and the browser pass over a whole run at a key
 * press. A card that changes its run is built anew, so runs are never cut again: they grow and
 * shrink, an empty one keeps its place, and one that an edit leaves alone keeps its identity.
 */
export type BlockRuns = readonly (readonly TextBlock[])[]

const RUN_LENGTH = 20

export function toRuns(blocks: readonly TextBlock[]): BlockRuns {
  return Array.from({ length: Math.ceil(blocks.length / RUN_LENGTH) || 1 }, (_, index) =>
    blocks.slice(index * RUN_LENGTH, (index + 1) * RUN_LENGTH),
  )
}

/** Takes in what somebody else has stored. A block that stands as before keeps its card, and with it the caret. */
export function withStored(runs: BlockRuns, stored: readonly TextBlock[]): BlockRuns {
  const former = runs.flatMap((blocks, run) => blocks.map((block) => ({ block, run })))
  const next = runs.map((): TextBlock[] => [])
  const steps = align(
    former.map(({ block }) => storedSectionOf(block)),
    stored.map(storedSectionOf),
  )
  let run = 0
  for (const { kind, previousIndex, currentIndex } of steps) {
    const kept = kind === 'unchanged' ? former[previousIndex] : undefined
    const block = kept?.block ?? stored[currentIndex]
    run = kept?.run ?? run
    if (kind !== 'removed' && block) next[run]?.push(block)
  }
  return next
}

export function withAdded(runs: BlockRuns, block: TextBlock): BlockRuns {
  const last = runs.at(-1)
  return last && last.length < RUN_LENGTH ? runs.with(-1, [...last, block]) : [...runs, [block]]
}

/** Puts any number of blocks in the place of one. */
export function withReplaced(
  runs: BlockRuns,
  id: string,
  replace: (block: TextBlock) => readonly TextBlock[],
): BlockRuns {
  return runs.map((run) =>
    run.some((block) => block.id === id)
      ? run.flatMap((block) => (block.id === id ? replace(block) : block))
      : run,
  )
}

/** At the end of a run it is the neighbour that comes over: the moved card has the focus. */
export function withMoved(runs: BlockRuns, id: string, step: -1 | 1): BlockRuns {
  const blocks = runs.flat()
  const neighbour = blocks.find((_, index) => blocks[index - step]?.id === id)
  if (!neighbour) return runs
  const others = withReplaced(runs, neighbour.id, () => [])
  return withReplaced(others, id, (moved) => (step < 0 ? [moved, neighbour] : [neighbour, moved]))
}
