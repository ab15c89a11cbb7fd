import { DialogPortal } from '../../../core/dialogs/DialogPortal.tsx'
import type { Message } from '../../../core/message.ts'
import { DirectShareDialog } from './DirectShareDialog.tsx'
import { PublicLinkDialog } from './PublicLinkDialog.tsx'
import type { Sharing } from './useSharing.ts'
import './SharingDialog.css'

interface SharingDialogProps {
  readonly sharing: Sharing
  readonly publicShareDomain: string | null
}

/** The one that is open, if any. */
export function SharingDialog({ sharing, publicShareDomain }: SharingDialogProps) {
  if (!sharing.dialog) return null
  const { key, way, subject } = sharing.dialog
  const onOutcome = (message: Message) => sharing.report(way, message)
  const common = { subject, onOutcome, onClose: sharing.close }
  return (
    <DialogPortal key={key}>
      {way === 'direct' ? (
        <DirectShareDialog {...common} lastRecipient={sharing.lastRecipient} />
      ) : (
        <PublicLinkDialog {...common} customDomain={publicShareDomain} />
      )}
    </DialogPortal>
  )
}
