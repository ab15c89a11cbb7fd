import { useLayoutEffect, useMemo, useRef } from 'react'
import { useReadableState } from '../../core/state/useReadableState.ts'
import {
  type BlockRuns,
  toRuns,
  withAdded,
  withMoved,
  withReplaced,
  withStored,
} from './blockRuns.ts'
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

/** The blocks of a body that is read once for each `formKey`. Each command reports the new body; opening doesn't. */
export function useBlockList(body: string, formKey: number, onChange: (body: string) => void) {
  const { value, read, update } = useReadableState(() =>
    opened(body, formKey, toRuns(parseTextBlocks(body))),
  )
  // A question about a deletion may be answered after the body was replaced.
  const report = useRef(onChange)
  useLayoutEffect(() => {
    report.current = onChange
    if (formKey === read().formKey) return
    update(({ runs }) => opened(body, formKey, withStored(runs, parseTextBlocks(body))))
  }, [body, formKey, onChange, read, update])

  const commands = useMemo((): BlockCommands => {
    const commit = (runs: BlockRuns) => {
      update((list) => ({ ...list, runs }))
      const { stored, written } = read()
      const body = textBlocksToHtml(runs.flat())
      // Edits that were taken back leave nothing to save, whatever form the body was stored in.
      report.current(body === written ? stored : body)
    }
    return {
      add: (kind) => commit(withAdded(read().runs, createTextBlock(kind))),
      replace: (block) => commit(withReplaced(read().runs, block.id, () => [block])),
      move: (id, step) => commit(withMoved(read().runs, id, step)),
      duplicate: (id) =>
        commit(withReplaced(read().runs, id, (block) => [block, copyTextBlock(block)])),
      remove: (id) => commit(withReplaced(read().runs, id, () => [])),
    }
  }, [read, update])

  return { runs: value.runs, commands }
}

function opened(stored: string, formKey: number, runs: BlockRuns) {
  return { formKey, stored, written: textBlocksToHtml(runs.flat()), runs }
}
