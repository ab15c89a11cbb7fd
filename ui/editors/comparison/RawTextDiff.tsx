import { useLayoutEffect, useMemo, useRef } from 'react'
import { codeClassName } from '../../core/components/CodeBlock.tsx'
import { scrollBoxTo } from '../../core/display/scrollBoxTo.ts'
import { scrollStop } from '../../core/keyboard/scrollStop.ts'
import { withReadableXmlNotes } from '../../model/xml/notes.ts'
import type { DiffKind } from './alignment.ts'
import { diffClassName } from './diffColours.ts'
import { type DiffLine, diffLines } from './lineDiff.ts'
import { type ComparedText, DiffSection, hasChanged } from './marks.tsx'
import { trimmedText } from './rowKinds.ts'
import './RawTextDiff.css'

export function RawTextDiff({ title, ...texts }: ComparedText & { readonly title: string }) {
  if (!trimmedText(texts.value) && !trimmedText(texts.previousValue)) return null
  return (
    <DiffSection title={title}>
      <LinesDiff {...texts} />
    </DiffSection>
  )
}

export function LinesDiff({
  value,
  previousValue,
  className,
}: ComparedText & { readonly className?: string }) {
  const runs = useMemo(() => {
    const now = withReadableXmlNotes(value ?? '')
    if (!hasChanged({ value, previousValue })) return toRuns(diffLines(now.trim(), now.trim()))
    return toRuns(diffLines(withReadableXmlNotes(previousValue ?? ''), now))
  }, [value, previousValue])

  const box = useRef<HTMLPreElement>(null)
  // A long body whose change lies below the box would look unchanged.
  // biome-ignore lint/correctness/useExhaustiveDependencies: other lines have another first change
  useLayoutEffect(() => {
    const change = box.current?.querySelector('ins, del')
    if (box.current && change) scrollBoxTo(box.current, change)
    return scrollStop(box.current)
  }, [runs])

  return (
    <pre ref={box} className={codeClassName('review-raw', className)}>
      {runs.map(({ id, kind, lines }) => {
        const Run = TAGS[kind]
        return (
          <Run
            key={id}
            className={diffClassName(kind)}
            style={{ containIntrinsicBlockSize: `auto ${lines.length}lh` }}
          >
            {lines.join('\n')}
          </Run>
        )
      })}
    </pre>
  )
}

const TAGS = { added: 'ins', removed: 'del', unchanged: 'span' } as const

/** Lines of one kind are one element, which is laid out only when it comes into view. */
interface Run {
  readonly id: string
  readonly kind: DiffKind
  readonly lines: string[]
}

const LONGEST_RUN = 200

function toRuns(entries: readonly DiffLine[]): Run[] {
  const runs: Run[] = []
  for (const { id, kind, text } of entries) {
    const last = runs.at(-1)
    // An empty last line would have no height.
    const line = text || ' '
    if (last?.kind === kind && last.lines.length < LONGEST_RUN) last.lines.push(line)
    else runs.push({ id, kind, lines: [line] })
  }
  return runs
}
