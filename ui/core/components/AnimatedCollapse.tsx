import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { motionDurationMs } from '../display/motion.ts'
import { joinClassNames } from './joinClassNames.ts'
import './AnimatedCollapse.css'

interface AnimatedCollapseProps {
  readonly open: boolean
  /** Without motion, for what nobody pressed: a search may open a hundred at once. */
  readonly instant?: boolean
  readonly className?: string
  readonly children: ReactNode
}

/** A region that opens and closes with the disclosure motion. Closed and settled, it is empty. */
export function AnimatedCollapse({
  open,
  instant = false,
  className,
  children,
}: AnimatedCollapseProps) {
  const [isMounted, setMounted] = useState(open)
  const [isShown, setShown] = useState(open)
  const settledOpen = useRef(open)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a motion that has begun runs to its end
  useLayoutEffect(() => {
    if (open === settledOpen.current) return
    settledOpen.current = open
    const duration = instant ? 0 : motionDurationMs('--ui-motion-disclosure', 360)
    if (duration === 0) {
      setMounted(open)
      setShown(open)
      return
    }
    if (!open) {
      setShown(false)
      const timer = setTimeout(() => setMounted(false), duration + 24)
      return () => clearTimeout(timer)
    }
    setMounted(true)
    // The closed look has to be painted once, or there is nothing to move from.
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => setShown(true))
    })
    return () => cancelAnimationFrame(frame)
  }, [open])

  if (!open && (instant || !isMounted)) return null
  const looksOpen = instant || isShown
  return (
    <div
      className={joinClassNames('ui-collapse-grid', className)}
      data-open={looksOpen}
      aria-hidden={!looksOpen || undefined}
      inert={!looksOpen}
    >
      <div className="ui-collapse-inner">{children}</div>
    </div>
  )
}
