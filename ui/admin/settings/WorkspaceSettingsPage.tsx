import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Team, Usage, WorkspaceSettings } from '../../core/screens/administration.ts'

interface WorkspaceSettingsPageProps {
  readonly team: Team
  readonly settings: WorkspaceSettings
  readonly usage: Usage
}

export function WorkspaceSettingsPage(_inputs: WorkspaceSettingsPageProps) {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('설정')} />
}
