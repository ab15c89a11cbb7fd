import { ArrowRight, type LucideIcon, X } from 'lucide-react'
import { type FocusEvent, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useGlide } from '../display/useGlide.ts'
import { IconButton } from './IconButton.tsx'
import './Toast.css'

interface ToastProps {
  readonly icon: LucideIcon
  readonly eyebrow: string
  readonly title: string
  readonly children?: ReactNode
  /** The text of what a press does, such as "내용 확인". */
  readonly actionText: string
  /** The accessible names of the two buttons. */
  readonly openLabel: string
  readonly closeLabel: string
  readonly onOpen: () => void
  readonly onDismiss: () => void
}

const SHOWN_MS = 10_000

/** A banner that goes by itself, but not while the pointer or the focus is on it. */
export function Toast({
  icon: Icon,
  eyebrow,
  title,
  children,
  actionText,
  openLabel,
  closeLabel,
  onOpen,
  onDismiss,
}: ToastProps) {
  const toast = useRef<HTMLDivElement>(null)
  useGlide(toast)
  const [isHovered, setHovered] = useState(false)
  const [isFocused, setFocused] = useState(false)
  const dismiss = useEffectEvent(onDismiss)
  useEffect(() => {
    if (isHovered || isFocused) return
    const timer = setTimeout(() => dismiss(), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [isHovered, isFocused])

  const leave = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (!currentTarget.contains(relatedTarget)) setFocused(false)
  }
  return (
    <div
      ref={toast}
      role="alert"
      className="app-toast"
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
      onFocus={() => setFocused(true)}
      onBlur={leave}
    >
      <Icon />
      <button type="button" className="app-toast-body" aria-label={openLabel} onClick={onOpen}>
        <span className="app-toast-eyebrow">{eyebrow}</span>
        <strong>{title}</strong>
        {children}
        <span className="app-toast-action">
          {actionText}
          <ArrowRight />
        </span>
      </button>
      <IconButton icon={X} label={closeLabel} className="app-toast-close" onClick={onDismiss} />
    </div>
  )
}
