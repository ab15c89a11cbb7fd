import { Ellipsis, Trash2 } from 'lucide-react'
import { Spinner } from '../../core/components/Spinner.tsx'
import type { MenuAction } from '../../core/dialogs/MenuList.tsx'
import { PopupActionMenu } from '../../core/dialogs/PopupActionMenu.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

interface MoreMenuProps {
  readonly actions: readonly MenuAction[]
  /** One of the actions runs, which a closed menu would hide. */
  readonly busy?: boolean
}

/** The last of a strip's actions: what is seldom needed, and what destroys. */
export function MoreMenu({ actions, busy = false }: MoreMenuProps) {
  useAppLanguage()
  return (
    <PopupActionMenu
      label={translate('더보기')}
      actions={actions.map((action) =>
        action.isDestructive ? { icon: Trash2, ...action } : action,
      )}
    >
      {busy ? <Spinner /> : <Ellipsis />}
    </PopupActionMenu>
  )
}
