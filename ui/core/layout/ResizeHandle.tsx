import { type KeyboardEvent, type PointerEvent, useRef } from 'react'
import { consumeKey } from '../dialogs/keyLayers.ts'
import { clampSize, type SizeBounds } from './navPaneLayout.ts'
import './ResizeHandle.css'

interface ResizeHandleProps {
  /** A width is changed at the right edge of a positioned element, a height between two rows. */
  readonly resizes: 'width' | 'height'
  readonly label: string
  readonly title: string
  /** The id of what it resizes. */
  readonly controls?: string
  readonly value: number
  readonly valueText?: string
  readonly bounds: SizeBounds
  /** What an arrow key adds or takes; with Shift twice as much. */
  readonly step: number
  /** Resets as a double click does. Where that is not Home, Home and End go to the bounds. */
  readonly resetKey?: 'Enter' | 'Home'
  /** The value at a place of the window, for values that are not pixels. */
  readonly valueAt?: (position: number) => number
  /** The value under the pointer while it drags; null when the drag is over or called off. */
  readonly onDrag: (value: number | null) => void
  /** A value to keep. */
  readonly onChange: (value: number) => void
  readonly onReset: () => void
}

interface Drag {
  readonly pointerId: number
  readonly startPosition: number
  readonly startValue: number
}

const AXES = {
  width: { orientation: 'vertical', position: 'clientX', less: 'ArrowLeft', more: 'ArrowRight' },
  height: { orientation: 'horizontal', position: 'clientY', less: 'ArrowUp', more: 'ArrowDown' },
} as const

/** Changes a size by pointer, keys and double click. */
export function ResizeHandle({
  resizes,
  label,
  title,
  controls,
  value,
  valueText,
  bounds,
  step,
  resetKey = 'Enter',
  valueAt,
  onDrag,
  onChange,
  onReset,
}: ResizeHandleProps) {
  const drag = useRef<Drag>(null)
  const axis = AXES[resizes]

  const valueUnder = (event: PointerEvent, { startPosition, startValue }: Drag) => {
    const position = event[axis.position]
    return clampSize(valueAt?.(position) ?? startValue + position - startPosition, bounds)
  }
  const startDrag = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return
    event.preventDefault()
    const { pointerId, currentTarget } = event
    currentTarget.focus({ focusVisible: false })
    currentTarget.setPointerCapture(pointerId)
    drag.current = { pointerId, startPosition: event[axis.position], startValue: value }
    onDrag(valueAt ? valueUnder(event, drag.current) : value)
  }
  const endDrag = ({ currentTarget }: { readonly currentTarget: HTMLElement }) => {
    if (!drag.current) return
    const { pointerId } = drag.current
    drag.current = null
    onDrag(null)
    if (currentTarget.hasPointerCapture(pointerId)) currentTarget.releasePointerCapture(pointerId)
  }

  const valueForKey = ({ key, shiftKey }: KeyboardEvent) => {
    const distance = shiftKey ? 2 * step : step
    if (key === axis.less) return value - distance
    if (key === axis.more) return value + distance
    if (resetKey === 'Home') return undefined
    return key === 'Home' ? bounds.min : key === 'End' ? bounds.max : undefined
  }
  const handleKey = (event: KeyboardEvent<HTMLElement>) => {
    const next = valueForKey(event)
    if (event.key === 'Escape' && drag.current) endDrag(event)
    else if (event.key === resetKey) onReset()
    else if (next !== undefined) onChange(clampSize(next, bounds))
    else return
    consumeKey(event.nativeEvent)
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a separator that moves is a control, not a rule
    <div
      role="separator"
      tabIndex={0}
      className="app-resize-handle"
      title={title}
      aria-label={label}
      aria-controls={controls}
      aria-orientation={axis.orientation}
      aria-valuemin={bounds.min}
      aria-valuemax={bounds.max}
      aria-valuenow={Math.round(value)}
      aria-valuetext={valueText}
      onPointerDown={startDrag}
      onPointerMove={(event) => {
        if (drag.current) onDrag(valueUnder(event, drag.current))
      }}
      onPointerUp={(event) => {
        if (drag.current) onChange(valueUnder(event, drag.current))
        endDrag(event)
      }}
      onPointerCancel={endDrag}
      onLostPointerCapture={endDrag}
      onDoubleClick={onReset}
      onKeyDown={handleKey}
    />
  )
}
