import { type PointerEvent, type RefObject, useEffect, useEffectEvent, useState } from 'react'

interface Point {
  readonly x: number
  readonly y: number
}

/** Where the dialog stood when a move began. */
interface Start {
  readonly offset: Point
  readonly rectangle: DOMRect
}

interface Drag extends Start {
  readonly pointerId: number
  readonly pointer: Point
}

const DIALOG_VIEWPORT_MARGIN = 12
const NOWHERE: Point = { x: 0, y: 0 }

/** How far the dialog was dragged from the centre. It never leaves the window. */
export function useDialogDrag(dialog: RefObject<HTMLElement | null>) {
  const [offset, setOffset] = useState(NOWHERE)
  const [drag, setDrag] = useState<Drag | null>(null)

  const keepInside = useEffectEvent(() => {
    const rectangle = dialog.current?.getBoundingClientRect()
    if (rectangle) setOffset(offsetAfter({ offset, rectangle }, NOWHERE))
  })
  useEffect(() => {
    const onResize = () => keepInside()
    window.addEventListener('resize', onResize)
    return () => window.removeEventListener('resize', onResize)
  }, [])

  function onPointerDown(event: PointerEvent<HTMLElement>) {
    const { target, pointerId, clientX: x, clientY: y } = event
    const isOnButton = target instanceof Element && target.closest('button') !== null
    if (event.button !== 0 || isOnButton || drag || !dialog.current) return
    event.preventDefault()
    event.currentTarget.setPointerCapture(pointerId)
    const rectangle = dialog.current.getBoundingClientRect()
    setDrag({ pointerId, pointer: { x, y }, offset, rectangle })
  }

  function onPointerMove({ pointerId, clientX, clientY }: PointerEvent) {
    if (pointerId !== drag?.pointerId) return
    setOffset(offsetAfter(drag, { x: clientX - drag.pointer.x, y: clientY - drag.pointer.y }))
  }

  function end({ pointerId }: PointerEvent) {
    if (pointerId === drag?.pointerId) setDrag(null)
  }

  return {
    offset,
    isDragging: drag !== null,
    handle: { onPointerDown, onPointerMove, onPointerUp: end, onPointerCancel: end },
  }
}

function offsetAfter({ offset, rectangle }: Start, move: Point): Point {
  return {
    x: offset.x + limited(move.x, rectangle.left, window.innerWidth - rectangle.right),
    y: offset.y + limited(move.y, rectangle.top, window.innerHeight - rectangle.bottom),
  }
}

function limited(distance: number, roomBefore: number, roomAfter: number): number {
  const margin = DIALOG_VIEWPORT_MARGIN
  return Math.min(Math.max(distance, margin - roomBefore), roomAfter - margin)
}
