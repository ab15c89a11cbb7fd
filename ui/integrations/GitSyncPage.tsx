/*
 * Shows a placeholder screen under the translated name of the Git page.
 */
import type { Workspace } from '../../contract/api/workspaces.ts'
import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'

export interface GitSyncPageProps {
  readonly workspace: Workspace | null
  /** It reads and polls only while it is shown. */
  readonly isActive: boolean
  readonly refreshRequestKey: number
  readonly demoMode: boolean
}

export function GitSyncPage(_inputs: GitSyncPageProps) {
  // `translate` only reads the current language; this hook is what makes the component render
  // again when the language changes.
  useAppLanguage()
  return <PlaceholderScreen name={translate('Git 브랜치')} />
}
