import type { ReactNode } from 'react'
import './FactList.css'

export type Fact = readonly [label: string, value: ReactNode]

/** Pairs of a label over its value, two in a line. */
export function FactList({ facts }: { readonly facts: readonly Fact[] }) {
  return (
    <dl className="app-facts">
      {facts.map(([label, value]) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}
