import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

export function WorkspaceDashboard() {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('대시보드')} />
}
