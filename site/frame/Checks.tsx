import { Check } from 'lucide-react'

interface ChecksProps {
  readonly items: readonly string[]
  readonly className?: string
  readonly label?: string
}

export function Checks({ items, className = 'qv-checks', label }: ChecksProps) {
  return (
    <ul className={className} aria-label={label}>
      {items.map((item) => (
        <li key={item}>
          <Check />
          <span>{item}</span>
        </li>
      ))}
    </ul>
  )
}
