import {
  type FocusEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import { consumeKey, useKeyLayer } from './keyLayers.ts'
import { focusFirstAction, type MenuAction, MenuList } from './MenuList.tsx'
import { type PopupPosition, placePopup } from './popupPlacement.ts'
import { useOutsidePress } from './useOutsidePress.ts'
import './PopupActionMenu.css'
import '../components/IconButton.css'

interface PopupActionMenuProps {
  /** The accessible name and the tooltip of the trigger, and the name of the menu. */
  readonly label: string
  readonly actions: readonly MenuAction[]
  /** The look of the trigger: an icon button unless given. */
  readonly className?: string
  /** The contents of the trigger. */
  readonly children: ReactNode
}

interface Popup {
  readonly position: PopupPosition
  /** The landmark of the trigger, so that the menu lies outside of none. */
  readonly host: Element
}

const WIDTH = 208
const ITEM_HEIGHT = 36
const PADDING = 10

/** A button that opens a menu next to itself, over everything, so that no scrolling pane cuts it off. */
export function PopupActionMenu({
  label,
  actions,
  className = 'app-icon-button',
  children,
}: PopupActionMenuProps) {
  const menuId = useId()
  const trigger = useRef<HTMLButtonElement>(null)
  const menu = useRef<HTMLDivElement>(null)
  const [popup, setPopup] = useState<Popup | null>(null)
  const isOpen = popup !== null

  const place = () => {
    if (!trigger.current) return
    const viewport = { width: window.innerWidth, height: window.innerHeight }
    const height = actions.length * ITEM_HEIGHT + PADDING
    const size = { width: WIDTH, height, gap: 4, margin: 8 }
    setPopup({
      position: placePopup(trigger.current.getBoundingClientRect(), viewport, size),
      host: trigger.current.closest('main') ?? document.body,
    })
  }
  const close = () => setPopup(null)
  const closeToTrigger = () => {
    close()
    trigger.current?.focus({ preventScroll: true })
  }

  useLayoutEffect(() => {
    if (isOpen && menu.current) focusFirstAction(menu.current)
  }, [isOpen])

  useOutsidePress(isOpen, [trigger, menu], close)
  useKeyLayer(menu, isOpen, (event) => {
    if (event.key !== 'Escape' && event.key !== 'Tab') return
    // The menu hangs far from its trigger: the browser takes Tab on from there.
    if (event.key === 'Escape' || event.shiftKey) consumeKey(event)
    closeToTrigger()
  })

  const handleResize = useEffectEvent(closeToTrigger)
  const handleScroll = useEffectEvent((event: Event) => {
    const box = trigger.current?.getBoundingClientRect()
    if (!box || !(event.target instanceof Node) || !event.target.contains(trigger.current)) return
    if (box.bottom < 0 || box.top > window.innerHeight) closeToTrigger()
    else place()
  })
  useEffect(() => {
    if (!isOpen) return
    const onResize = () => handleResize()
    const onScroll = (event: Event) => handleScroll(event)
    window.addEventListener('resize', onResize)
    document.addEventListener('scroll', onScroll, true)
    return () => {
      window.removeEventListener('resize', onResize)
      document.removeEventListener('scroll', onScroll, true)
    }
  }, [isOpen])

  const closeWhenLeft = ({ relatedTarget }: FocusEvent) => {
    if (!(relatedTarget instanceof Node)) return
    if (!menu.current?.contains(relatedTarget) && relatedTarget !== trigger.current) close()
  }

  return (
    <>
      <button
        ref={trigger}
        type="button"
        className={className}
        aria-label={label}
        title={label}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        aria-controls={isOpen ? menuId : undefined}
        onClick={isOpen ? close : place}
        onKeyDown={(event) => {
          if (event.key !== 'ArrowDown') return
          event.preventDefault()
          place()
        }}
      >
        {children}
      </button>
      {popup &&
        createPortal(
          <MenuList
            ref={menu}
            id={menuId}
            label={label}
            actions={actions}
            className="app-shell app-menu-popup"
            style={{ position: 'fixed', ...popup.position }}
            onBlur={closeWhenLeft}
            onSelect={(action) => {
              closeToTrigger()
              action.onSelect()
            }}
          />,
          popup.host,
        )}
    </>
  )
}
