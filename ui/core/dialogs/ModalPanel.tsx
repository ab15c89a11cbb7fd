import { type ReactNode, type RefObject, useRef } from 'react'
import { joinClassNames } from '../components/joinClassNames.ts'
import { useFocusTrap } from './focusTrap.ts'
import { type MotionState, motionProps } from './useExitPresence.ts'

/** 420 a decision, 520 one form, 720 choices and previews, 960 two columns. */
export type DialogWidth = 'decision' | 'form' | 'choices' | 'columns'

interface ModalPanelProps {
  readonly role?: 'dialog' | 'alertdialog'
  readonly titleId: string
  readonly descriptionId?: string
  readonly width: DialogWidth
  readonly state: MotionState
  /** Asked for by Escape and by a press on the backdrop. */
  readonly onDismiss: () => void
  readonly initialFocus?: RefObject<HTMLElement | null>
  readonly id?: string
  readonly className?: string
  readonly backdropClassName?: string
  readonly children: ReactNode
}

/** The backdrop and the panel of a modal dialog, and the keyboard inside it. */
export function ModalPanel({
  role = 'dialog',
  titleId,
  descriptionId,
  width,
  state,
  onDismiss,
  initialFocus,
  id,
  className,
  backdropClassName,
  children,
}: ModalPanelProps) {
  const panel = useRef<HTMLDivElement>(null)
  useFocusTrap(panel, { isActive: state === 'open', onEscape: onDismiss, initialFocus })
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape does the same by keyboard
    <div
      className={joinClassNames('app-dialog-scrim', backdropClassName)}
      {...motionProps(state)}
      onMouseDown={(event) => {
        if (event.target === event.currentTarget) onDismiss()
      }}
    >
      {/* biome-ignore lint/a11y/useAriaPropsSupportedByRole: both roles are dialogs */}
      <div
        ref={panel}
        id={id}
        role={role}
        aria-modal="true"
        aria-labelledby={titleId}
        aria-describedby={descriptionId}
        tabIndex={-1}
        className={joinClassNames('app-dialog', `app-dialog-${width}`, className)}
      >
        {children}
      </div>
    </div>
  )
}
