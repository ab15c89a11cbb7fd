import { type ComponentProps, useState } from 'react'
import { SectionCard } from '../../core/components/SectionCard.tsx'

interface FoldingCardProps
  extends Omit<ComponentProps<typeof SectionCard>, 'expanded' | 'onToggle'> {
  readonly isOpenAtFirst: boolean
}

/** A `SectionCard` that knows by itself whether it is open. */
export function FoldingCard({ isOpenAtFirst, ...card }: FoldingCardProps) {
  const [isOpen, setOpen] = useState(isOpenAtFirst)
  return <SectionCard {...card} expanded={isOpen} onToggle={() => setOpen(!isOpen)} />
}
