import { type ReactNode, use, useRef } from 'react'
import { joinClassNames } from '../components/joinClassNames.ts'
import { StandingDialogContext } from './DialogPortal.tsx'
import { type InitialFocus, useFocusTrap } from './focusTrap.ts'
import { HiddenScreenContext } from './hiddenScreen.ts'
import { type MotionState, motionProps } from './useExitPresence.ts'
import { usePageLock } from './usePageLock.ts'
import './ModalPanel.css'

/** 420 a decision, 520 one form, 720 choices and previews, 960 two columns, up to 1500 a comparison. */
export type DialogWidth = 'decision' | 'form' | 'choices' | 'columns' | 'comparison'

interface ModalPanelProps {
  readonly role?: 'dialog' | 'alertdialog'
  readonly titleId: string
  /** Takes the place of the title as its name. */
  readonly label?: string
  readonly descriptionId?: string
  readonly width: DialogWidth
  readonly state: MotionState
  readonly isHidden?: boolean
  readonly locksPage?: boolean
  /** Asked for by Escape and by a press on the backdrop. */
  readonly onDismiss: () => void
  readonly ignoresBackdrop?: boolean
  readonly initialFocus?: InitialFocus
  readonly id?: string
  readonly className?: string
  readonly hasBlurredBackdrop?: boolean
  readonly backdropClassName?: string
  readonly children: ReactNode
}

/** The backdrop and the panel of a modal dialog, and the keyboard inside it. */
export function ModalPanel({
  role = 'dialog',
  titleId,
  label,
  descriptionId,
  width,
  state,
  isHidden = false,
  locksPage = false,
  onDismiss,
  ignoresBackdrop = false,
  initialFocus,
  id,
  className,
  hasBlurredBackdrop = false,
  backdropClassName,
  children,
}: ModalPanelProps) {
  const panel = useRef<HTMLDivElement>(null)
  const isActive = state === 'open' && !isHidden
  const isStanding = use(StandingDialogContext)
  const isScreenHidden = use(HiddenScreenContext)
  // In this order: the page has to be free again before the focus can return into it.
  usePageLock(isActive && locksPage && !isScreenHidden)
  useFocusTrap(panel, { isActive, onEscape: onDismiss, initialFocus })
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape does the same by keyboard
    <div
      className={joinClassNames(
        'app-dialog-scrim',
        isStanding && 'is-standing',
        hasBlurredBackdrop && 'is-blurred',
        backdropClassName,
      )}
      hidden={isHidden}
      {...motionProps(state)}
      onMouseDown={(event) => {
        if (event.target !== event.currentTarget) return
        // The browser would move the focus to the page.
        event.preventDefault()
        if (!ignoresBackdrop) onDismiss()
      }}
    >
      {/* biome-ignore lint/a11y/useAriaPropsSupportedByRole: both roles are dialogs */}
      <div
        ref={panel}
        id={id}
        role={role}
        aria-modal="true"
        aria-label={label}
        aria-labelledby={label ? undefined : titleId}
        aria-describedby={descriptionId}
        tabIndex={-1}
        className={joinClassNames('app-dialog', `app-dialog-${width}`, className)}
      >
        {children}
      </div>
    </div>
  )
}
