import {
  type ComponentProps,
  type MouseEvent,
  type RefObject,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
} from 'react'

export interface ButtonFocusProps {
  /** At work: presses are ignored, but the keyboard focus stays, whatever `disabled` says. */
  readonly busy?: boolean
  /** Where the focus goes when the button is disabled or removed while it has it. */
  readonly nextFocus?: RefObject<HTMLElement | null>
}

/** The properties of a `<button>` that never drops the keyboard focus onto the page. */
export function useButtonFocus({
  busy = false,
  nextFocus,
  disabled = false,
  ref,
  onClick,
  onFocus,
  onBlur,
  ...rest
}: ButtonFocusProps & ComponentProps<'button'>): ComponentProps<'button'> {
  const button = useRef<HTMLButtonElement>(null)
  // Some browsers take the focus from a button in the moment that it is disabled, before any effect could ask.
  const hasFocus = useRef(false)
  const isDisabled = disabled && !busy
  useImperativeHandle(ref, () => button.current as HTMLButtonElement, [])

  useLayoutEffect(() => {
    const element = button.current
    if (!element || !nextFocus || isDisabled) return
    return () => {
      if (!hasFocus.current) return
      // The next place may be drawn or enabled by this very change.
      queueMicrotask(() => {
        const isGone = element.disabled || !element.isConnected
        const isTaken = ![element, document.body].some((old) => old === document.activeElement)
        if (isGone) hasFocus.current = false
        if (isGone && !isTaken) nextFocus.current?.focus()
      })
    }
  }, [isDisabled, nextFocus])

  return {
    ...rest,
    ...(busy && { 'aria-disabled': true, 'aria-busy': true }),
    ref: button,
    disabled: isDisabled,
    onClick: busy ? ignorePress : onClick,
    onFocus: (event) => {
      hasFocus.current = true
      onFocus?.(event)
    },
    onBlur: (event) => {
      // Unless only the window has lost it.
      hasFocus.current = document.activeElement === event.currentTarget
      onBlur?.(event)
    },
  }
}

/** Enter in a field presses the button of its form: a prevented press submits nothing. */
function ignorePress(event: MouseEvent): void {
  event.preventDefault()
  event.stopPropagation()
}
