import './MarkedText.css'

/** A sentence of the interface: what stands between backticks, such as the name of a button, is set off. */
export function MarkedText({ children }: { readonly children: string }) {
  return children.split('`').map((part, index) =>
    index % 2 === 1 ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: the parts of one sentence never move
      <code key={index} className="app-marked">
        {part}
      </code>
    ) : (
      part
    ),
  )
}
