import { Check } from 'lucide-react'
import './Steps.css'

interface StepsProps {
  readonly labels: readonly string[]
  /** Counted from 0; those before it are done. */
  readonly current: number
}

/** Where the user stands in a task of a few steps. */
export function Steps({ labels, current }: StepsProps) {
  return (
    <ol className="app-steps">
      {labels.map((label, index) => (
        <li
          key={label}
          className={index < current ? 'is-done' : undefined}
          aria-current={index === current ? 'step' : undefined}
        >
          <i aria-hidden="true">{index < current ? <Check /> : index + 1}</i>
          {label}
        </li>
      ))}
    </ol>
  )
}
