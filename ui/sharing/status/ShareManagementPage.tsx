import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

interface ShareManagementPageProps {
  readonly onOpenPublishedDocument: (publishedDocumentId: number, title: string) => void
}

export function ShareManagementPage(_inputs: ShareManagementPageProps) {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('공유 버전 현황')} />
}
