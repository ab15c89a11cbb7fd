import type { CurrentUser } from '../../contract/api/account.ts'
import type { Workspace } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'

export interface WorkspaceDashboardProps {
  readonly workspace: Workspace | null
  readonly currentUser: CurrentUser
  readonly onNavigate: (menu: AppMenuId) => void
}

export function WorkspaceDashboard(_inputs: WorkspaceDashboardProps) {
  useAppLanguage()
  return <PlaceholderScreen name={translate('대시보드')} />
}
