import type { Workspace } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import type { RecentWorkInputs } from '../core/screens/recentWork.ts'

export interface ReviewCenterPageProps extends RecentWorkInputs {
  readonly workspace: Workspace | null
  readonly onNavigate: (menu: AppMenuId) => void
  /** Hears how many requests wait, after each load. */
  readonly onReviewDraftCountChange: (count: number) => void
  readonly refreshRequestKey: number
}

export function ReviewCenterPage(_inputs: ReviewCenterPageProps) {
  useAppLanguage()
  return <PlaceholderScreen name={translate('변경 검토')} />
}
