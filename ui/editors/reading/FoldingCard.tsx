import { type ReactNode, useState } from 'react'
import { SectionCard } from '../../core/components/SectionCard.tsx'

interface FoldingCardProps {
  readonly title: ReactNode
  readonly right?: ReactNode
  readonly isOpenAtFirst: boolean
  readonly children: ReactNode
}

/** A `SectionCard` that knows by itself whether it is open. */
export function FoldingCard({ isOpenAtFirst, ...card }: FoldingCardProps) {
  const [isOpen, setOpen] = useState(isOpenAtFirst)
  return <SectionCard {...card} expanded={isOpen} onToggle={() => setOpen(!isOpen)} />
}
