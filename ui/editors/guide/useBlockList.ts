import { useMemo, useState } from 'react'
import { useReadableState } from '../../core/state/useReadableState.ts'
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
    return { body: initialBody, blocks, written: textBlocksToHtml(blocks) }
  })
  const { value: blocks, read, update } = useReadableState<readonly TextBlock[]>(opened.blocks)

  const commands = useMemo((): BlockCommands => {
    const commit = (next: readonly TextBlock[]) => {
      update(() => next)
      const body = textBlocksToHtml(next)
      // Edits that were taken back leave nothing to save, whatever form the body was stored in.
      onChange(body === opened.written ? opened.body : body)
    }
    return {
      add: (kind) => commit([...read(), createTextBlock(kind)]),
      replace: (block) => commit(read().map((old) => (old.id === block.id ? block : old))),
      move: (id, step) => commit(withMoved(read(), id, step)),
      duplicate: (id) =>
        commit(
          read().flatMap((block) => (block.id === id ? [block, copyTextBlock(block)] : block)),
        ),
      remove: (id) => commit(read().filter((block) => block.id !== id)),
    }
  }, [opened, read, update, onChange])

  return { blocks, commands }
}

function withMoved(blocks: readonly TextBlock[], id: string, step: -1 | 1): readonly TextBlock[] {
  const index = blocks.findIndex((block) => block.id === id)
  const [moved, neighbour] = [blocks[index], blocks[index + step]]
  return moved && neighbour ? blocks.with(index, neighbour).with(index + step, moved) : blocks
}
