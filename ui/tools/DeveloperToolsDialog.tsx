import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { Dialog } from '../core/dialogs/Dialog.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'

interface DeveloperToolsDialogProps {
  readonly onClose: () => void
}

/** The formatter tools, where no window of their own can open. Mounted while it is open. */
export function DeveloperToolsDialog({ onClose }: DeveloperToolsDialogProps) {
  useAppLanguage()
  return (
    <Dialog title={translate('JSON / SQL 도구')} width="columns" onClose={onClose}>
      <PlaceholderScreen name={translate('JSON / SQL 도구')} />
    </Dialog>
  )
}
