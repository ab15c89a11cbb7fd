import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { joinClassNames } from '../components/joinClassNames.ts'
import { consumeKey, useKeyLayer } from './keyLayers.ts'
import { placePopup } from './popupPlacement.ts'
import { type MotionState, motionProps } from './useExitPresence.ts'
import { useOutsidePress } from './useOutsidePress.ts'

interface PopoverProps {
  /** The button that opened it; presses on it do not count as outside. */
  readonly anchor: RefObject<HTMLElement | null>
  /** The accessible name. */
  readonly label: string
  /** Called by Escape and by a press outside. */
  readonly onClose: () => void
  readonly width: number
  /** `inbox` lies over the popovers of the header. */
  readonly layer?: 'popover' | 'inbox'
  /** From `useExitPresence`, where the popover fades out. */
  readonly state?: MotionState
  readonly id?: string
  readonly className?: string
  readonly children: ReactNode
}

const GAP = 10
const MARGIN = 16

/** A panel under a button of the header, over the whole page. */
export function Popover({
  anchor,
  label,
  onClose,
  width,
  layer = 'popover',
  state = 'open',
  id,
  className,
  children,
}: PopoverProps) {
  const panel = useRef<HTMLDivElement>(null)
  const isOpen = state === 'open'

  useLayoutEffect(() => {
    if (!panel.current || !anchor.current) return
    const viewport = { width: window.innerWidth, height: window.innerHeight }
    const fitting = Math.min(width, viewport.width - 2 * MARGIN)
    const size = { width: fitting, gap: GAP, margin: MARGIN }
    const { left, top } = placePopup(anchor.current.getBoundingClientRect(), viewport, size)
    const { style } = panel.current
    style.width = `${fitting}px`
    style.left = `${left}px`
    style.top = `${top}px`
    style.maxHeight = `${viewport.height - top - MARGIN}px`
  })

  useOutsidePress(isOpen, [anchor, panel], onClose)
  useKeyLayer(panel, isOpen, (event) => {
    if (event.key !== 'Escape') return
    consumeKey(event)
    if (panel.current?.contains(document.activeElement)) anchor.current?.focus()
    onClose()
  })

  return createPortal(
    <div
      ref={panel}
      id={id}
      role="dialog"
      aria-label={label}
      className={joinClassNames(
        'app-shell app-popover',
        layer === 'inbox' && 'is-inbox',
        className,
      )}
      {...motionProps(state)}
    >
      {children}
    </div>,
    document.body,
  )
}
