/*
 * Shows a placeholder screen titled with the translated name for the overview of shared versions.
 * Its props take a workspace that may be null, a refresh key and a callback that names a published
 * document by id and title.
 */
import type { Workspace } from '../../contract/api/workspaces.ts'
import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'

export interface ShareManagementPageProps {
  readonly workspace: Workspace | null
  readonly refreshRequestKey: number
  readonly onOpenPublishedDocument: (publishedDocumentId: number, title: string) => void
}

export function ShareManagementPage(_inputs: ShareManagementPageProps) {
  useAppLanguage()
  return <PlaceholderScreen name={translate('공유 버전 현황')} />
}
