import { type CSSProperties, memo } from 'react'
import './NumberedCodeLines.css'

/** Long code is laid out and drawn anew block by block, and only where it is seen. */
const BLOCK_LINES = 50

/** Code with a number before each line, which a selection leaves out. */
export const NumberedCodeLines = memo(function NumberedCodeLines({
  value,
}: {
  readonly value: string
}) {
  const lines = value.split(/\r?\n/)
  const starts = Array.from(
    { length: Math.ceil(lines.length / BLOCK_LINES) },
    (_, block) => block * BLOCK_LINES,
  )
  return (
    <pre className="docs-reference-code-lines">
      {starts.map((start) => (
        <Block
          key={start}
          start={start}
          text={lines.slice(start, start + BLOCK_LINES).join('\n')}
        />
      ))}
    </pre>
  )
})

/** Two texts, however many lines: an element for each line would add up to thousands. */
const Block = memo(function Block({ start, text }: { start: number; text: string }) {
  const numbers = text.split('\n').map((_, index) => start + index + 1)
  return (
    <span
      className="docs-reference-code-block"
      style={{ '--lines': numbers.length } as CSSProperties}
    >
      <span aria-hidden="true">{numbers.join('\n')}</span>
      <code>{text}</code>
    </span>
  )
})
