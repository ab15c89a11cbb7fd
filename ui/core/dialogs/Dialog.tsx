import { X } from 'lucide-react'
import { type ReactNode, use, useId, useState } from 'react'
import { Form } from '../components/Form.tsx'
import { IconButton } from '../components/IconButton.tsx'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { DialogMotionContext } from './DialogPortal.tsx'
import type { InitialFocus } from './focusTrap.ts'
import { type DialogWidth, ModalPanel } from './ModalPanel.tsx'

interface DialogProps {
  readonly role?: 'dialog' | 'alertdialog'
  readonly title: string
  /** For screen readers, where the title names a thing and not what the dialog does with it. */
  readonly label?: string
  readonly eyebrow?: ReactNode
  /** One or two sentences under the title. */
  readonly description?: string
  /** A `StatusLine` in the header. */
  readonly status?: ReactNode
  readonly width?: DialogWidth
  /** For a dialog that keeps its state while closed: built at its first opening, then only hidden. */
  readonly isOpen?: boolean
  /** Makes the page behind it inert and stops its scrolling. */
  readonly locksPage?: boolean
  /** Asked for by Escape, the backdrop and the close button, unless `isBusy`. */
  readonly onClose: () => void
  readonly isBusy?: boolean
  /** Neither Escape nor the backdrop closes it, only its buttons: set it while it holds typed text. */
  readonly needsAnswer?: boolean
  /** Escape closes it, a press beside it does not: for one that fills most of the window. */
  readonly ignoresBackdrop?: boolean
  readonly closeLabel?: string
  readonly initialFocus?: InitialFocus
  /** Makes the dialog a form that its primary button submits. */
  readonly onSubmit?: () => void
  /** Buttons, the primary one last. */
  readonly footer?: ReactNode
  readonly hasBlurredBackdrop?: boolean
  readonly panelId?: string
  readonly className?: string
  readonly children?: ReactNode
}

/** The frame of every modal dialog. A screen draws its dialog inside a `DialogPortal`. */
export function Dialog({
  role,
  title,
  label,
  eyebrow,
  description,
  status,
  width = 'form',
  isOpen = true,
  locksPage = false,
  onClose,
  isBusy = false,
  needsAnswer = false,
  ignoresBackdrop = false,
  closeLabel,
  initialFocus,
  onSubmit,
  footer,
  hasBlurredBackdrop = false,
  panelId,
  className,
  children,
}: DialogProps) {
  useAppLanguage()
  const id = useId()
  const [isBuilt, setBuilt] = useState(isOpen)
  if (isOpen && !isBuilt) setBuilt(true)
  if (!isBuilt) return null

  const close = () => {
    if (!isBusy) onClose()
  }
  const content = (
    <>
      <div className="app-dialog-header">
        {eyebrow && <p className="app-dialog-eyebrow">{eyebrow}</p>}
        <h2 id={`${id}-title`} className="app-dialog-title">
          {title}
        </h2>
        {description && (
          <p id={`${id}-text`} className="app-dialog-text">
            {description}
          </p>
        )}
        {status}
      </div>
      <div className="app-dialog-body">{children}</div>
      {footer && <div className="app-dialog-footer">{footer}</div>}
    </>
  )
  return (
    <ModalPanel
      titleId={`${id}-title`}
      descriptionId={description ? `${id}-text` : undefined}
      state={use(DialogMotionContext)}
      isHidden={!isOpen}
      onDismiss={needsAnswer ? stayOpen : close}
      backdropClassName={hasBlurredBackdrop ? 'is-blurred' : undefined}
      {...{ role, label, width, locksPage, ignoresBackdrop, initialFocus, id: panelId, className }}
    >
      {onSubmit ? (
        <Form className="app-dialog-fields" onSubmit={onSubmit}>
          {content}
        </Form>
      ) : (
        content
      )}
      {/* Last, so that the focus begins at the first field. */}
      <IconButton
        icon={X}
        label={closeLabel ?? translate('닫기')}
        title={translate('닫기')}
        className="app-dialog-close"
        disabled={isBusy}
        onClick={close}
      />
    </ModalPanel>
  )
}

function stayOpen(): void {}
