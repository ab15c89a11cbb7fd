import { PlaceholderPage } from '../core/components/PlaceholderPage.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { useColorTheme } from '../core/theme/useColorTheme.ts'

/** The signed-in application. */
export default function App() {
  useAppLanguage()
  useColorTheme()
  return <PlaceholderPage name={translate('워크스페이스')} />
}
