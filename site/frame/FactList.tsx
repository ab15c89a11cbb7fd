export function FactList({
  facts,
}: {
  readonly facts: readonly { readonly term: string; readonly value: string }[]
}) {
  return (
    <dl className="qv-fact-list">
      {facts.map(({ term, value }) => (
        <div key={term}>
          <dt>{term}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}
