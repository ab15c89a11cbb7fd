import { type ComponentProps, useEffect, useRef } from 'react'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import './SiteDialog.css'

interface SiteDialogProps extends ComponentProps<'dialog'> {
  readonly isOpen: boolean
  readonly onClose: () => void
}

/** The browser's own modal dialog: it keeps the focus inside, closes on Escape and gives it back. */
export function SiteDialog({ isOpen, className, ...rest }: SiteDialogProps) {
  const dialog = useRef<HTMLDialogElement>(null)
  useEffect(() => {
    const element = dialog.current
    if (!isOpen || !element) return
    const { overflow } = document.body.style
    document.body.style.overflow = 'hidden'
    element.showModal()
    return () => {
      element.close()
      document.body.style.overflow = overflow
    }
  }, [isOpen])
  return <dialog {...rest} ref={dialog} className={joinClassNames('qv-dialog', className)} />
}
