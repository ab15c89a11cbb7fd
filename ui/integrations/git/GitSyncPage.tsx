import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

export function GitSyncPage() {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('Git 브랜치')} />
}
