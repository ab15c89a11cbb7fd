import { align, type DiffKind } from './alignment.ts'

export interface DiffLine {
  readonly id: string
  readonly kind: DiffKind
  readonly text: string
}

type Text = string | null | undefined

/** Lines are compared exactly, case and white space included. */
export function diffLines(previousText: Text, currentText: Text): DiffLine[] {
  const previous = splitDiffLines(previousText)
  const current = splitDiffLines(currentText)
  return align(previous, current).map(({ kind, previousIndex: i, currentIndex: j }) => {
    const isTail = i === previous.length || j === current.length
    const place = isTail ? `tail-${kind === 'added' ? j : i}` : `${i}-${j}`
    const text = (kind === 'added' ? current[j] : previous[i]) ?? ''
    return { id: `${kind === 'unchanged' ? 'same' : kind}-${place}`, kind, text }
  })
}

function splitDiffLines(text: Text): string[] {
  return text ? text.replaceAll('\r\n', '\n').split('\n') : []
}
