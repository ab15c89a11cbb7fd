import type { AppMenuId } from '../../../contract/menus.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import type { Shell } from '../useShell.ts'
import { NOTICES } from './takingTexts.ts'
import './TakenAwayNotice.css'

/**
 * Over text that stays although its place was taken away: why, and how to keep it. A banner and no
 * dialog, since the text under it must stay within reach.
 */
export function TakenAwayNotice({ shell }: { readonly shell: Shell }) {
  const t = useTranslator()
  const reason = reasonOf(shell)
  if (!reason) return null
  const { title, text } = NOTICES[reason]
  return (
    <Banner
      tone="danger"
      className="app-taken-away"
      title={t(title)}
      action={
        reason === 'workspace' && (
          <Button onClick={shell.closeLostWorkspace}>{t('워크스페이스 닫기')}</Button>
        )
      }
    >
      {t(text)}
    </Banner>
  )
}

function reasonOf({ workspaces, places, activeMenu }: Shell): keyof typeof NOTICES | null {
  if (workspaces.isActiveLost) return 'workspace'
  const { pageOnScreen, shown } = places
  if (pageOnScreen?.loss) return pageOnScreen.loss
  const workspace = workspaces.activeWorkspace
  const isLost = (menu: AppMenuId) => workspace !== null && !isMenuVisible(menu, workspace)
  if (!pageOnScreen) return isLost(activeMenu) ? 'refused' : null
  return pageOnScreen.isUnsaved && shown && isLost(shown.menu) ? 'role' : null
}
