import { useMemo, useState } from 'react'
import { useReadableState } from '../../core/state/useReadableState.ts'
import { type BlockRuns, toRuns, withAdded, withMoved, withReplaced } from './blockRuns.ts'
import { copyTextBlock, createTextBlock, type TextBlock, type TextBlockKind } from './blocks.ts'
import { parseTextBlocks } from './readBlocks.ts'
import { textBlocksToHtml } from './writeBlocks.ts'

export interface BlockCommands {
  readonly add: (kind: TextBlockKind) => void
  readonly replace: (block: TextBlock) => void
  readonly move: (id: string, step: -1 | 1) => void
  readonly duplicate: (id: string) => void
  readonly remove: (id: string) => void
}

/** The blocks of a body that is read once. Each command reports the new body; opening doesn't. */
export function useBlockList(initialBody: string, onChange: (body: string) => void) {
  const [opened] = useState(() => {
    const blocks = parseTextBlocks(initialBody)
    return { body: initialBody, runs: toRuns(blocks), written: textBlocksToHtml(blocks) }
  })
  const { value: runs, read, update } = useReadableState(opened.runs)

  const commands = useMemo((): BlockCommands => {
    const commit = (next: BlockRuns) => {
      update(() => next)
      const body = textBlocksToHtml(next.flat())
      // Edits that were taken back leave nothing to save, whatever form the body was stored in.
      onChange(body === opened.written ? opened.body : body)
    }
    return {
      add: (kind) => commit(withAdded(read(), createTextBlock(kind))),
      replace: (block) => commit(withReplaced(read(), block.id, () => [block])),
      move: (id, step) => commit(withMoved(read(), id, step)),
      duplicate: (id) => commit(withReplaced(read(), id, (block) => [block, copyTextBlock(block)])),
      remove: (id) => commit(withReplaced(read(), id, () => [])),
    }
  }, [opened, read, update, onChange])

  return { runs, commands }
}
