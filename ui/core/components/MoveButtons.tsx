import { ArrowDown, ArrowUp } from 'lucide-react'
import { useRef } from 'react'
import { IconButton } from './IconButton.tsx'

interface MoveButtonsProps {
  readonly labels: Readonly<Record<'up' | 'down', string>>
  readonly canMoveUp: boolean
  readonly canMoveDown: boolean
  readonly onMove: (direction: 'up' | 'down', button: HTMLElement) => void
}

/** Up and down in a list. At either end the focus goes over to the button that still works. */
export function MoveButtons({ labels, canMoveUp, canMoveDown, onMove }: MoveButtonsProps) {
  const up = useRef<HTMLButtonElement>(null)
  const down = useRef<HTMLButtonElement>(null)
  return (
    <>
      <IconButton
        ref={up}
        nextFocus={down}
        size="xs"
        icon={ArrowUp}
        label={labels.up}
        disabled={!canMoveUp}
        onClick={({ currentTarget }) => onMove('up', currentTarget)}
      />
      <IconButton
        ref={down}
        nextFocus={up}
        size="xs"
        icon={ArrowDown}
        label={labels.down}
        disabled={!canMoveDown}
        onClick={({ currentTarget }) => onMove('down', currentTarget)}
      />
    </>
  )
}
