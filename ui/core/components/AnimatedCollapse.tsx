import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { motionDurationMs } from '../display/motion.ts'
import { joinClassNames } from './joinClassNames.ts'

interface AnimatedCollapseProps {
  readonly open: boolean
  readonly className?: string
  readonly children: ReactNode
}

/** A region that opens and closes with the disclosure motion. Closed and settled, it is empty. */
export function AnimatedCollapse({ open, className, children }: AnimatedCollapseProps) {
  const [isMounted, setMounted] = useState(open)
  const [isShown, setShown] = useState(open)
  const settledOpen = useRef(open)

  useLayoutEffect(() => {
    if (open === settledOpen.current) return
    settledOpen.current = open
    const duration = motionDurationMs('--ui-motion-disclosure', 360)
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

  if (!isMounted && !open) return null
  return (
    <div
      className={joinClassNames('ui-collapse-grid', className)}
      data-open={isShown}
      aria-hidden={!isShown || undefined}
      inert={!isShown}
    >
      <div className="ui-collapse-inner">{children}</div>
    </div>
  )
}
