import { PlaceholderScreen } from '../ui/core/components/PlaceholderScreen.tsx'
import { Dialog } from '../ui/core/dialogs/Dialog.tsx'
import { translate } from '../ui/core/language/translate.ts'
import { useAppLanguage } from '../ui/core/language/useAppLanguage.ts'

export interface InquiryModalProps {
  readonly initialValues: {
    readonly companyName: string
    readonly contactName: string
    readonly email: string
  }
  /** What is put before the user's message, and the note that says so. */
  readonly presentation: {
    readonly contextNote: string
    readonly submitMessagePrefix: string
  }
  readonly onClose: () => void
}

/** The inquiry form. Mounted while it is open. */
export function InquiryModal({ onClose }: InquiryModalProps) {
  useAppLanguage()
  return (
    <Dialog title={translate('오류 문의')} width="columns" onClose={onClose}>
      <PlaceholderScreen name={translate('오류 문의')} />
    </Dialog>
  )
}
