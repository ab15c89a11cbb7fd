/*
 * Shows a placeholder screen under the translated name of the AI integration page.
 */
import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'

export interface LocalAiIntegrationPageProps {
  readonly demoMode: boolean
  readonly workspaceId: number | null
  readonly onOpenDocuments: () => void
}

export function LocalAiIntegrationPage(_inputs: LocalAiIntegrationPageProps) {
  // Without this call the name would stay in the old language after a switch.
  useAppLanguage()
  return <PlaceholderScreen name={translate('AI 연동')} />
}
