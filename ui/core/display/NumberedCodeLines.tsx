import { memo } from 'react'

/** Code with a number before each line, which a selection leaves out. */
export const NumberedCodeLines = memo(function NumberedCodeLines({
  value,
}: {
  readonly value: string
}) {
  return (
    <pre className="docs-reference-code-lines">
      {value.split(/\r?\n/).map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a line is its place
        <span key={index} className="docs-reference-code-line">
          <span aria-hidden="true">{index + 1}</span>
          <code>{line || ' '}</code>
        </span>
      ))}
    </pre>
  )
})
