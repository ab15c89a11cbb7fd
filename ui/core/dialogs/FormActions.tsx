import type { ReactNode } from 'react'
import { Button } from '../components/Button.tsx'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'

interface FormActionsProps {
  readonly onCancel: () => void
  readonly isBusy?: boolean
  readonly busyText?: string
  /** There is nothing to submit yet. */
  readonly isEmpty?: boolean
  /** What the primary button says. */
  readonly children: ReactNode
}

/** The buttons of a dialog that is a form. */
export function FormActions({
  onCancel,
  isBusy = false,
  busyText,
  isEmpty = false,
  children,
}: FormActionsProps) {
  useAppLanguage()
  return (
    <>
      <Button size="md" disabled={isBusy} onClick={onCancel}>
        {translate('취소')}
      </Button>
      <Button
        size="md"
        kind="primary"
        type="submit"
        busy={isBusy}
        busyText={busyText}
        disabled={isEmpty}
      >
        {children}
      </Button>
    </>
  )
}
