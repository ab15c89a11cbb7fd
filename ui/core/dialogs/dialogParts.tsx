import { X } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { TitleText } from '../components/BreakingText.tsx'
import { Form } from '../components/Form.tsx'
import { IconButton } from '../components/IconButton.tsx'
import { joinClassNames } from '../components/joinClassNames.ts'
import './dialogParts.css'

/** Around header, body and footer, where the dialog is a form. */
export function DialogFields(props: Omit<ComponentProps<typeof Form>, 'className'>) {
  return <Form {...props} className="app-dialog-fields" />
}

interface DialogHeaderProps {
  /** Title and description are named by it: `…-title` and `…-text`. */
  readonly id: string
  readonly eyebrow?: ReactNode
  readonly title: string
  readonly description?: ReactNode
  readonly status?: ReactNode
  readonly layout?: 'stack' | 'line'
}

export function DialogHeader({
  id,
  eyebrow,
  title,
  description,
  status,
  layout = 'stack',
}: DialogHeaderProps) {
  return (
    <div className={joinClassNames('app-dialog-header', layout === 'line' && 'is-line')}>
      {eyebrow && <p className="app-dialog-eyebrow">{eyebrow}</p>}
      <h2 id={`${id}-title`} className="app-dialog-title">
        <TitleText title={title} />
      </h2>
      {description && (
        <p id={`${id}-text`} className="app-dialog-text">
          {description}
        </p>
      )}
      {status}
    </div>
  )
}

interface DialogBodyProps {
  readonly hasPanes?: boolean
  readonly children: ReactNode
}

export function DialogBody({ hasPanes = false, children }: DialogBodyProps) {
  return (
    <div className={joinClassNames('app-dialog-body', hasPanes && 'has-panes')}>{children}</div>
  )
}

export function DialogFooter({ children }: { readonly children: ReactNode }) {
  return <div className="app-dialog-footer">{children}</div>
}

export function DialogCloseButton(
  props: Omit<ComponentProps<typeof IconButton>, 'icon' | 'className'>,
) {
  return <IconButton {...props} icon={X} className="app-dialog-close" />
}
