import {
  type ReactNode,
  type RefObject,
  use,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
} from 'react'
import { createPortal } from 'react-dom'
import { joinClassNames } from '../components/joinClassNames.ts'
import { listFocusable } from '../keyboard/focusable.ts'
import { HiddenScreenContext } from './hiddenScreen.ts'
import { consumeKey, useKeyLayer } from './keyLayers.ts'
import { placePopup } from './popupPlacement.ts'
import { type MotionState, motionProps } from './useExitPresence.ts'
import { useOutsidePress } from './useOutsidePress.ts'
import './Popover.css'

interface PopoverProps {
  /** The button that opened it; presses on it do not count as outside. */
  readonly anchor: RefObject<HTMLElement | null>
  /** The accessible name. */
  readonly label: string
  /** Called by Escape and by a press outside. */
  readonly onClose: () => void
  readonly width: number
  /** Which edge it shares with its button. */
  readonly align?: 'start' | 'end'
  /** `inbox` lies over the popovers of the header. */
  readonly layer?: 'popover' | 'inbox'
  /** From `useExitPresence`, where the popover fades out. */
  readonly state?: MotionState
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
  align = 'end',
  layer = 'popover',
  state = 'open',
  className,
  children,
}: PopoverProps) {
  const isHidden = use(HiddenScreenContext)
  const panel = useRef<HTMLDivElement>(null)
  const isOpen = state === 'open'

  const place = useEffectEvent(() => {
    if (!panel.current || !anchor.current) return
    const viewport = { width: window.innerWidth, height: window.innerHeight }
    const fitting = Math.min(width, viewport.width - 2 * MARGIN)
    const size = { width: fitting, gap: GAP, margin: MARGIN }
    const button = anchor.current.getBoundingClientRect()
    const right = align === 'start' ? button.left + fitting : button.right
    const { left, top } = placePopup(
      { top: button.top, bottom: button.bottom, right },
      viewport,
      size,
    )
    const { style } = panel.current
    style.width = `${fitting}px`
    style.left = `${left}px`
    style.top = `${top}px`
    style.maxHeight = `${viewport.height - top - MARGIN}px`
  })
  useLayoutEffect(() => place())
  useEffect(() => {
    const follow = () => place()
    window.addEventListener('resize', follow)
    return () => window.removeEventListener('resize', follow)
  }, [])

  const returnFocus = useEffectEvent(() => {
    if (panel.current?.contains(document.activeElement)) anchor.current?.focus()
  })
  // However it closes, such as by a choice in it, the focus must not go away with it.
  useLayoutEffect(() => (isOpen ? () => returnFocus() : undefined), [isOpen])

  useOutsidePress(isOpen, [anchor, panel], onClose)
  useKeyLayer(panel, isOpen, (event) => {
    if (event.key === 'Escape') {
      consumeKey(event)
      onClose()
    } else if (event.key === 'Tab' && panel.current && anchor.current) {
      const isLeft = tabThrough(anchor.current, panel.current, event)
      if (isLeft) onClose()
    }
  })

  return createPortal(
    <div
      ref={panel}
      role="dialog"
      aria-label={label}
      hidden={isHidden}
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

/**
 * Gives the panel its place in the tab order, behind its button, although it hangs at the end of the
 * page. True when the key leaves the panel: the browser then goes on from the button.
 */
function tabThrough(button: HTMLElement, panel: HTMLElement, event: KeyboardEvent): boolean {
  const inside = listFocusable(panel)
  const focused = document.activeElement
  if (event.shiftKey) {
    if (focused !== inside[0]) return false
    consumeKey(event)
    button.focus()
    return false
  }
  if (focused === button && inside[0]) {
    consumeKey(event)
    inside[0].focus()
    return false
  }
  if (!focused || focused !== inside.at(-1)) return false
  button.focus()
  return true
}
