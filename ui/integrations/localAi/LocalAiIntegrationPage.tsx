import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

export function LocalAiIntegrationPage() {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('AI 연동')} />
}
