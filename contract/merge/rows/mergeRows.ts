import { decide, type Outcome, ofEach, type Sides } from '../sides.ts'
import type { WordsOf } from '../words.ts'
import { Decisions } from './decisions.ts'
import type { RowKind } from './kinds.ts'
import type { Line } from './lines.ts'
import { type Node, TreeReader } from './tree.ts'

/** Row by row, and in a row that both changed cell by cell. */
export function mergeRows<Row extends object>(
  lists: Sides<readonly Row[]>,
  kind: RowKind<Row>,
  wordsOf: WordsOf,
): Outcome<readonly Row[]> {
  const texts = ofEach(lists, (rows) => JSON.stringify(rows))
  // Most lists are as they were, which a text tells much sooner than a tree.
  if (texts.mine === texts.base || texts.mine === texts.theirs) {
    return { value: lists.theirs, hasReplaced: false }
  }
  const reader = new TreeReader(kind, wordsOf)
  const trees = ofEach(lists, (rows) => reader.read(rows))
  const { from, hasReplaced } = decide(ofEach(trees, ({ number }) => String(number)))
  // Only one of them changed anything.
  if (!hasReplaced) return { value: lists[from], hasReplaced }
  const merged = mergeTrees(trees, reader)
  // A list that says the same as one that was there is that one.
  const { number } = reader.read(merged.value)
  if (number === trees.theirs.number) return { ...merged, value: lists.theirs }
  if (number === trees.mine.number) return { ...merged, value: lists.mine }
  return merged
}

function mergeTrees<Row extends object>(
  trees: Sides<Node<Row>>,
  reader: TreeReader<Row>,
): Outcome<readonly Row[]> {
  const decisions = new Decisions(trees, reader)
  const merged: Row[] = []
  let hasReplaced = false
  const write = (line: Line<Row>, depth: number) => {
    const below = decisions.below(line)
    hasReplaced ||= below.hasReplaced
    for (const kid of below.value) {
      const row = decisions.rowOf(kid)
      hasReplaced ||= row.hasReplaced
      if (row.value) merged.push(reader.kind.placed(row.value, depth, merged.length))
      write(kid, depth + 1)
    }
  }
  write(trees, 0)
  return { value: merged, hasReplaced }
}
