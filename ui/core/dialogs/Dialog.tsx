import { type ReactNode, use, useId, useState } from 'react'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { DialogMotionContext } from './DialogPortal.tsx'
import {
  DialogBody,
  DialogCloseButton,
  DialogFields,
  DialogFooter,
  DialogHeader,
} from './dialogParts.tsx'
import type { InitialFocus } from './focusTrap.ts'
import { type DialogWidth, ModalPanel } from './ModalPanel.tsx'

interface DialogProps {
  readonly role?: 'dialog' | 'alertdialog'
  readonly title: string
  /** For screen readers, where the title names a thing and not what the dialog does with it. */
  readonly label?: string
  readonly eyebrow?: ReactNode
  /** One or two sentences under the title. */
  readonly description?: ReactNode
  /** A `StatusLine` in the header. */
  readonly status?: ReactNode
  /** `line` puts title, description and status side by side. */
  readonly header?: 'stack' | 'line'
  /** The children reach the edges of the dialog, and scroll by themselves. */
  readonly hasPanes?: boolean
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
  header = 'stack',
  hasPanes = false,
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
      <DialogHeader id={id} layout={header} {...{ eyebrow, title, description, status }} />
      <DialogBody hasPanes={hasPanes}>{children}</DialogBody>
      {footer && <DialogFooter>{footer}</DialogFooter>}
    </>
  )
  return (
    <ModalPanel
      titleId={`${id}-title`}
      descriptionId={description ? `${id}-text` : undefined}
      state={use(DialogMotionContext)}
      isHidden={!isOpen}
      onDismiss={needsAnswer ? stayOpen : close}
      id={panelId}
      {...{ role, label, width, locksPage, ignoresBackdrop, initialFocus, className }}
      hasBlurredBackdrop={hasBlurredBackdrop}
    >
      {onSubmit ? <DialogFields onSubmit={onSubmit}>{content}</DialogFields> : content}
      {/* Last, so that the focus begins at the first field. */}
      <DialogCloseButton
        label={closeLabel ?? translate('닫기')}
        title={translate('닫기')}
        disabled={isBusy}
        onClick={close}
      />
    </ModalPanel>
  )
}

function stayOpen(): void {}
