import { Ellipsis, Trash2 } from 'lucide-react'
import type { MenuAction } from '../../core/dialogs/MenuList.tsx'
import { PopupActionMenu } from '../../core/dialogs/PopupActionMenu.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

/** The last of a strip's actions: what is seldom needed, and what destroys. */
export function MoreMenu({ actions }: { readonly actions: readonly MenuAction[] }) {
  useAppLanguage()
  return (
    <PopupActionMenu
      label={translate('더보기')}
      actions={actions.map((action) =>
        action.isDestructive ? { icon: Trash2, ...action } : action,
      )}
    >
      <Ellipsis />
    </PopupActionMenu>
  )
}
